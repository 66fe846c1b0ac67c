import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import type { User } from '@records/users/user';
import { AlertBox } from '@ui/alerts/alert-box';
import { TextLink } from '@ui/navigation/text-link';
import { Hand } from 'lucide-react';
import { observer } from 'mobx-react-lite';
import { Fragment } from 'react';

/** Warns if other users have exactly the same name. If the search fails, this shows nothing. */
export const UserDuplicates = observer(function UserDuplicates({ user }: { user: User }) {
  const queryAll = useService(QueryAll);

  const { value: found = [] } = useComputedTask(user.id, function* () {
    if (!user.name) return [];

    return yield* orIfFailed(queryAll.perform('user', { filter: { name: user.name } }), []);
  });

  const duplicates = found.filter(
    ({ id, name }) => id !== user.id && name?.toLowerCase() === user.name?.toLowerCase(),
  );
  if (duplicates.length === 0) return null;

  return (
    <AlertBox tone="blue" icon={Hand}>
      {'Hey there! Watch out for these duplicates: '}
      {duplicates.map(({ id, name }, index) => (
        <Fragment key={id}>
          {index > 0 && ', '}
          <TextLink to="browse.users.show" params={{ user_id: id }} className="underline">
            {name}
          </TextLink>
        </Fragment>
      ))}
    </AlertBox>
  );
});
