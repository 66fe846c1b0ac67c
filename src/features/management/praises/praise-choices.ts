import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Fetch } from '@data/persistence/fetch';
import { referenceTo } from '@data/server/reference-to';
import type { Company } from '@features/management/companies/company';
import { CultureValueOptions } from '@features/management/culture-values/culture-value-options';
import { uniqBy } from '@lib/lists/uniq';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';

const RECEIVERS = 'public_praise_received_by_options';
const CAN_CREATE = 'current_user_can_create_public_praises';

export function useCanPraise(company: Company): boolean {
  const fetch = useService(Fetch);

  const right = useComputedTask([company.type, company.id], ([type, id]) =>
    fetch.isGranted(type, id, CAN_CREATE),
  );

  return right.value ?? false;
}

/** Returns the props of a select that lists the people who can give and receive the organization's praises. */
export function useTeamChoices(company: Company) {
  const fetch = useService(Fetch);

  const team = useComputedTask([company.type, company.id], function* ([type, id]) {
    const receivers = yield* fetch.meta(type, id, RECEIVERS);
    const members = (receivers ?? []) as readonly { user_id: string | number; user_name: string }[];

    return uniqBy(
      members.map((member) => ({ value: String(member.user_id), label: member.user_name })),
      'value',
    );
  });

  return { options: team.value ?? [], ...loadingProps(team) };
}

export function useCultureValueChoices(company: Company) {
  const values = useService(CultureValueOptions).forOrganization(referenceTo(company));

  return { options: idOptions(values.value ?? [], 'name'), ...loadingProps(values) };
}
