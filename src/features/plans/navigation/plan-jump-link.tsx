import { useOpens } from '@features/shell/links/use-opens';
import type { Maybe } from '@lib/values/presence';
import { MATERIAL_SUPPLIER } from '@session/navigation/perspectives';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

interface Props {
  plan: { readonly id: string; readonly startOn: Maybe<string> };
  children: ReactNode;
}

/**
 * Links to a plan whose customer is not known here. Suppliers cannot open plans, so for them it links to their list of that
 * day's plans. Where the user has no such list, it is plain text.
 */
export const PlanJumpLink = observer(function PlanJumpLink({ plan: { id, startOn }, children }: Props) {
  return useOpens('job-production-plan') ? (
    <TextLink to="browse.jump-to" query={{ toResource: 'job-production-plan', toResourceId: id }}>
      {children}
    </TextLink>
  ) : (
    <TextLink to={`${MATERIAL_SUPPLIER}.plans`} query={{ startDate: startOn }}>
      {children}
    </TextLink>
  );
});
