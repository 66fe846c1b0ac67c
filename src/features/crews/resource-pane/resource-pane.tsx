import type { LinkTarget } from '@core/router/link-target';
import { Outlet } from '@core/router/outlet';
import type { Loadable } from '@core/tasks/loadable';
import { groupToMap } from '@lib/lists/group-by';
import type { Maybe } from '@lib/values/presence';
import { SearchInput } from '@ui/inputs/search-input';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { TextLink } from '@ui/navigation/text-link';
import { LoadedItems } from '@ui/states/loaded-items';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useGrowingList } from './use-growing-list';

export interface PaneEntry {
  id: string;
  title: Maybe<string>;
  subtitle: Maybe<string>;
  group?: Maybe<string>;
  link: LinkTarget;
}

interface Props {
  title: string;
  /** The page of the whole list. */
  listLink: LinkTarget;
  from: Loadable<readonly unknown[]>;
  /** Returns the rows that match a search text. */
  entriesFor: (searchQuery: string) => PaneEntry[];
  /** The id of the record whose page is open beside the list. Without one, the page fills the screen. */
  openId: string | undefined;
}

/** Keeps the list of laborers or machines beside the page of the chosen one. On a phone, only one of them shows. */
export function ResourcePane(props: Props) {
  return (
    <div className="flex items-start">
      {props.openId && <Pane {...props} />}
      <div className={cn('min-w-0 grow', props.openId && 'self-stretch overflow-x-auto lg:border-l')}>
        <Outlet />
      </div>
    </div>
  );
}

const Pane = observer(function Pane({ title, listLink, from, entriesFor, openId }: Props) {
  const [searchQuery, setSearchQuery] = useState('');
  const entries = entriesFor(searchQuery);
  const { shown, more } = useGrowingList(entries);
  const open = entries.find(({ id }) => id === openId);

  return (
    <nav
      aria-label={title}
      className="sticky top-title-bar flex h-[calc(100dvh-var(--title-bar-height))] w-64 shrink-0 flex-col bg-surface max-lg:hidden print:hidden"
    >
      <div className="grid grid-cols-1 gap-2 border-b p-3">
        <TextLink {...listLink} className="font-medium">{`All ${title}`}</TextLink>
        <SearchInput
          size="sm"
          value={searchQuery}
          onSearch={setSearchQuery}
          placeholder={`Search ${title.toLowerCase()}`}
        />
      </div>

      <div className="overflow-y-auto">
        <LoadedItems
          from={from}
          items={shown}
          showsHeld
          isInset={false}
          empty={{ isCompact: true, title: 'None found' }}
        >
          {() =>
            [...groupToMap(shown, ({ group }) => group ?? '')].map(([group, rows]) => (
              <div key={group}>
                {group && (
                  <p
                    aria-current={open?.group === group}
                    className="truncate border-y bg-sunken px-gutter py-1.5 text-xs font-medium text-ink-muted aria-[current=true]:text-accent-ink"
                  >
                    {group}
                  </p>
                )}
                <List isInset={false}>
                  {rows.map(({ id, title: name, subtitle, link }) => (
                    <ListItem
                      key={id}
                      title={name}
                      subtitle={subtitle}
                      link={link}
                      isSelected={id === openId}
                    />
                  ))}
                </List>
              </div>
            ))
          }
        </LoadedItems>
        {more}
      </div>
    </nav>
  );
});
