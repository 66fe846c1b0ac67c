import type { LinkTarget } from '@core/router/link-target';
import { BRANCH } from '@session/navigation/perspectives';

export function linkToBranch({ id }: { id: string }): LinkTarget {
  return { to: BRANCH, params: { branch_id: id } };
}
