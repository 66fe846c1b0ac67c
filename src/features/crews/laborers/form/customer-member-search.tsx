import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import type { ClearableProps } from '@ui/inputs/input-props';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

/** Chooses a customer's member, by user id. Members that an earlier search found stay in the list. */
export const CustomerMemberSearch = observer(function CustomerMemberSearch(
  props: ClearableProps<string> & { customerId: string },
) {
  const queryAll = useService(QueryAll);
  const [found, setFound] = useState<RecordOf<'user'>[]>([]);

  const searchTask = useTask(function* (q: string) {
    const memberships = yield* queryAll.perform('customer-membership', {
      filter: { q, organization: props.customerId },
      include: 'user,organization',
    });

    setFound((earlier) => uniq([...earlier, ...compact(memberships.map(({ user }) => user))]));
  });

  return (
    <RecordPicker
      {...props}
      model="user"
      from={found}
      labelOf="name"
      blankLabel="Search by name"
      search={{ query: (text) => searchTask.perform(text), pause: 200 }}
    />
  );
});
