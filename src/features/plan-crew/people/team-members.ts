import type { Maybe } from '@lib/values/presence';
import type { TeamMemberOption } from '@records/organizations/organization';
import type { Option } from '@ui/selects/option';

/** Administrators belong to every team without working in it, so only the signed-in one is offered. */
export function teamMemberChoices(
  members: Maybe<readonly TeamMemberOption[]>,
  userId: Maybe<string>,
): Option<string>[] {
  return (members ?? [])
    .map(([id, name, role]) => ({ value: String(id), label: name, role }))
    .filter(({ value, role }) => role !== 'admin' || value === userId);
}
