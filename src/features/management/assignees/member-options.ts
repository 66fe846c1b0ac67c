import { useService } from '@core/services/use-service';
import type { Loadable } from '@core/tasks/loadable';
import { useComputedTask } from '@core/views/use-computed-task';
import { Fetch } from '@data/persistence/fetch';
import { uniqBy } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import type { TeamMemberOption } from '@records/organizations/organization';
import type { Option } from '@ui/selects/option';

export interface OrganizationRef {
  /** The organization's record type, such as "broker" or "material-supplier". */
  type: Maybe<string>;
  id: Maybe<string>;
}

/** Loads the people who can be assigned to an organization's work. Without a type or an id, it loads nobody. */
export function useMemberOptions({ type, id }: OrganizationRef): Loadable<readonly TeamMemberOption[]> {
  const fetch = useService(Fetch);

  return useComputedTask([type, id], function* ([organizationType, organizationId]) {
    if (!organizationType || !organizationId) return [];

    const options = yield* fetch.meta(organizationType, organizationId, 'team_member_options');
    return (options ?? []) as readonly TeamMemberOption[];
  });
}

/**
 * Returns the choices for a select of user ids. The server sends a person once for each membership, so this removes the repeats.
 */
export function memberChoices(options: Maybe<readonly TeamMemberOption[]>): Option<string>[] {
  const choices = (options ?? []).map(([id, name, role]) => ({
    value: String(id),
    label: name,
    description: role === 'admin' ? 'Administrator' : undefined,
  }));

  return uniqBy(choices, 'value');
}
