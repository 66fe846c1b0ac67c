import type { Maybe } from '@lib/values/presence';
import type { TeamMemberOption } from '@records/organizations/organization';
import type { Option } from '@ui/selects/option';

/**
 * Leaves out administrators, because they belong to every team without working in it. An administrator can still choose
 * themselves.
 */
export function teamMemberChoices(
  members: Maybe<readonly TeamMemberOption[]>,
  userId: Maybe<string>,
): Option<string>[] {
  return (members ?? [])
    .map(([id, name, role]) => ({ value: String(id), label: name, role }))
    .filter(({ value, role }) => role !== 'admin' || value === userId);
}
