import type { Loadable } from '@core/tasks/loadable';
import type { BaseModel } from '@data/records/base-model';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card, CardBody } from '@ui/cards/card';
import type { IconName } from '@ui/icons/icon-registry';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

interface Props<Link> {
  title: string;
  /** If true, the title is left out, because the page or the tab has it already. */
  hidesTitle?: boolean;
  icon: IconName;
  /** Explains what the links are for. Shows while there are none. */
  about: string;
  from: Loadable<unknown>;
  links: readonly Link[];
  nameOf: (link: Link) => string;
  isRemovable: (link: Link) => boolean;
  /** Shows a setting of the link. */
  setting?: (link: Link) => ReactNode;
  /** A picker that adds a link. */
  adder?: ReactNode;
}

/** Lists the customers, truckers or people of a project. */
export const LinkList = observer(function LinkList<Link extends BaseModel>(props: Props<Link>) {
  const { title, hidesTitle, icon, about, from, links, nameOf, isRemovable, setting, adder } = props;

  return (
    <Card title={!hidesTitle && title} icon={icon}>
      <LoadedList
        aria-label={title}
        size="sm"
        from={{ value: links, isLoading: from.isLoading, errors: from.errors, retry: from.retry }}
        empty={{ title: `No ${title.toLowerCase()} yet`, description: about, isCompact: true }}
      >
        {(link) => (
          <ListItem
            title={nameOf(link)}
            actions={isRemovable(link) && <DeleteBtn model={link} confirmationLabel="Remove" />}
          >
            {setting?.(link)}
          </ListItem>
        )}
      </LoadedList>
      {adder && <CardBody>{adder}</CardBody>}
    </Card>
  );
});
