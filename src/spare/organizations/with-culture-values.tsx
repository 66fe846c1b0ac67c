import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

type OrganizationType = 'broker' | 'customer' | 'trucker';

interface Props {
  type: OrganizationType;
  id: string;
  children: (organization: RecordOf<OrganizationType>) => ReactNode;
}

/** Loads an organization anew, together with its culture values. */
export const WithCultureValues = observer(function WithCultureValues({ type, id, children }: Props) {
  const store = useService(Store);
  const organization = useComputedTask([type, id], () =>
    store.find(type, id, { reload: true, include: 'culture-values' }),
  );

  return <Loaded from={organization}>{children}</Loaded>;
});
