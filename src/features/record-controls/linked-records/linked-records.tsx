import type { Loadable } from '@core/tasks/loadable';
import { useTask } from '@core/views/use-task';
import { tryDelete } from '@data/persistence/try-save';
import type { BaseModel } from '@data/records/base-model';
import type { Maybe } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import type { IconSource } from '@ui/icons/icon';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

interface Props<Link> {
  title: string;
  subtitle: string;
  icon: IconSource;
  /** What brings the links into the store. */
  from: Loadable<unknown>;
  links: readonly Link[];
  nameOf: (link: Link) => Maybe<string>;
  failureMessage: string;
  /** Adds another. */
  children: ReactNode;
}

/** Others that a record is linked to, each by a record of its own. A link is made and removed at once. */
export const LinkedRecords = observer(function LinkedRecords<Link extends BaseModel>(props: Props<Link>) {
  const { title, subtitle, icon, from, links, nameOf, failureMessage, children } = props;

  const removeTask = useTask(function* (link: Link) {
    yield* tryDelete(link, { failureMessage });
  });

  return (
    <Card title={title} subtitle={subtitle} shouldAnimate={false}>
      <Loaded from={from}>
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

      <CardBody>{children}</CardBody>
    </Card>
  );
});
