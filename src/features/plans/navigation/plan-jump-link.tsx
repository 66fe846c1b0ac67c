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
 * Leads to a plan whose customer is not known here, and from a supplier's pages to its plans of that day. For others
 * who cannot open plans it is plain text.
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
