import type { LinkTarget } from '@core/router/link-target';
import { BRANCH } from '@session/navigation/perspectives';

export function tripLink({ id }: { id: string }): LinkTarget {
  return { to: `${BRANCH}.equipment-movement-requirements.trips.show`, params: { trip_id: id } };
}
