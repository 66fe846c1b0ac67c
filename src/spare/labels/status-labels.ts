import { STATUS_CHANGES } from '@lib/labels/status-labels';
import { lookUp } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';

export function statusGerund(status: Maybe<string>): string | undefined {
  return lookUp(STATUS_CHANGES, status)?.gerund;
}
