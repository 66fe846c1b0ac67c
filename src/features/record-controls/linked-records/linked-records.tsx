import { useService } from '@core/services/use-service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { tryDelete } from '@data/persistence/try-save';
import type { Query } from '@data/server/query';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import type { IconSource } from '@ui/icons/icon';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

interface Props<Name extends RecordName> {
  title: string;
  subtitle: string;
  icon: IconSource;
  /** The type of the linking records. */
  type: Name;
  /** Loads the linking records. */
  query: Query;
  /** Returns true if a linking record in the store belongs to this record. */
  holds: (link: RecordOf<Name>) => boolean;
  nameOf: (link: RecordOf<Name>) => Maybe<string>;
  failureMessage: string;
  /** The control that adds a link. */
  children: (links: readonly RecordOf<Name>[]) => ReactNode;
}

/**
 * Lists the records that a record is linked to, such as a plan's inspectors. Each link is a record of its own. Changes are
 * saved at once.
 */
export const LinkedRecords = observer(function LinkedRecords<Name extends RecordName>(props: Props<Name>) {
  const { title, subtitle, icon, type, query, holds, nameOf, failureMessage, children } = props;
  const queryAll = useService(QueryAll);

  const store = useService(Store);
  const loading = useComputedTask(query, (current) => queryAll.perform(type, current));
  const links = sortBy(
    store.peekAll(type).filter((link) => holds(link) && !link.isDeleted),
    nameOf,
  );

  const removeTask = useTask(function* (link: RecordOf<Name>) {
    yield* tryDelete(link, { failureMessage });
  });

  return (
    <Card title={title} subtitle={subtitle} shouldAnimate={false}>
      <Loaded from={loading}>
        {() =>
          links.length > 0 && (
            <List aria-label={title}>
              {links.map((link) => (
                <ListItem
                  key={link.clientId}
                  icon={icon}
                  title={nameOf(link)}
                  actions={
                    <Btn
                      variant="ghost"
                      icon="times"
                      aria-label={`Remove ${nameOf(link) ?? 'this one'}`}
                      isPending={link.isNew}
                      onClick={() => removeTask.start(link)}
                    />
                  }
                />
              ))}
            </List>
          )
        }
      </Loaded>

      <CardBody>{children(links)}</CardBody>
    </Card>
  );
});
