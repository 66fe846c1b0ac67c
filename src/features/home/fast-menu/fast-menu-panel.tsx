import { derived } from '@core/reactive/derived';
import { Link } from '@core/router/link';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { Conversation } from '@features/communications/assistant/conversation';
import { Translated } from '@platform/translation/translated';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { Icon } from '@ui/icons/icon';
import { Spinner } from '@ui/loading/spinner';
import { Dialog } from '@ui/overlays/dialog';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, useEffect, useId, useRef } from 'react';
import { type FastMenuProps, FastMenuState } from './fast-menu-state';
import { asksForNewWindow } from './follow-result';
import type { MenuRow } from './menu-row';
import { Shortcuts } from './shortcuts';

/** A search field with one list of results. From here, the user can open any page or record. */
export const FastMenuPanel = observer(function FastMenuPanel(props: FastMenuProps) {
  const { onClose } = props;
  const menu = useViewState(FastMenuState, props);
  const { place } = menu;

  if (place.at === 'assistant')
    return (
      <Translated>
        <Dialog title="Hey Brivo" size="lg" onClose={onClose}>
          <Btn variant="ghost" size="sm" icon="chevron-left" className="mb-2 -ml-2" onClick={menu.widen}>
            Back to the menu
          </Btn>
          <Conversation content={place.question} />
        </Dialog>
      </Translated>
    );

  return (
    <Translated>
      <Dialog title="Go to" size="lg" isDismissable onClose={onClose}>
        <Search menu={menu} />
      </Dialog>
    </Translated>
  );
});

const Search = observer(function Search({ menu }: { menu: FastMenuState }) {
  const input = useRef<HTMLInputElement>(null);
  const id = useId();
  const { rows, selected, isNarrowed, isSearching } = menu;

  // After the user has narrowed the menu, the next thing is to type.
  useEffect(() => input.current?.focus(), [isNarrowed]);

  function press(event: KeyboardEvent) {
    if (event.key === 'ArrowDown') menu.move(1);
    else if (event.key === 'ArrowUp') menu.move(-1);
    else if (event.key === 'Enter') menu.select(menu.selected, asksForNewWindow(event));
    else if (event.key === 'Escape' && isNarrowed) menu.widen();
    else return;

    event.preventDefault();
    event.stopPropagation();
  }

  return (
    <>
      <div className="sticky -top-1 z-10 -mt-1 flex items-center gap-2 border-b bg-surface py-1">
        <Icon name="search" className="text-ink-subtle" />
        <input
          ref={input}
          data-control
          role="combobox"
          aria-label="Search pages and records"
          aria-expanded
          aria-haspopup="grid"
          aria-controls={`${id}-rows`}
          aria-activedescendant={selected && `${id}-${selected.key}`}
          autoComplete="off"
          spellCheck={false}
          placeholder={menu.placeholder}
          className="h-11 min-w-0 grow bg-transparent text-base outline-none placeholder:text-ink-subtle"
          value={menu.text}
          onChange={(event) => menu.setText(event.target.value)}
          onKeyDown={press}
        />
        {isSearching && <Spinner label="Searching..." />}
      </div>

      <ServerErrors errors={menu.errors} />

      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-element-to-interactive-role -- The list of a combobox whose rows hold two controls. */}
      <table role="grid" id={`${id}-rows`} aria-label="Results" className="w-full table-fixed">
        <colgroup>
          <col />
          <col className="w-11" />
        </colgroup>
        <tbody>
          {rows.map((row, index) => (
            <Row
              key={row.key}
              {...{ row, menu }}
              id={`${id}-${row.key}`}
              heading={row.group === rows[index - 1]?.group ? undefined : row.group}
            />
          ))}
        </tbody>
      </table>

      <output className="block px-1 pt-3 text-sm text-ink-muted empty:hidden">{menu.emptyMessage}</output>
    </>
  );
});

const LOOK = 'flex w-full cursor-pointer items-center gap-3 px-2 py-1.5 text-left touch:min-h-11';

interface RowProps {
  id: string;
  row: MenuRow;
  menu: FastMenuState;
  heading: string | undefined;
}

const Row = observer(function Row({ id, row, menu, heading }: RowProps) {
  const isSelected = derived(() => menu.selected?.key === row.key);
  const element = useRef<HTMLTableRowElement>(null);
  const { title, subtitle, icon, link, shortcut, isPending, isName } = row;

  useEffect(() => {
    if (isSelected) element.current?.scrollIntoView?.({ block: 'nearest' });
  }, [isSelected]);

  const content = (
    <>
      {isPending ? <Spinner /> : <Icon name={icon} className="shrink-0 text-ink-subtle" />}
      <span translate={isName ? 'no' : undefined} className="min-w-0 grow">
        <span className="block truncate">{title}</span>
        {subtitle && <span className="block truncate text-xs text-ink-muted">{subtitle}</span>}
      </span>
    </>
  );

  return (
    <>
      {heading && (
        <tr>
          <th colSpan={2} className="px-2 pt-3 pb-1 text-left text-xs font-medium text-ink-muted">
            {heading}
          </th>
        </tr>
      )}
      <tr
        ref={element}
        id={id}
        aria-selected={isSelected}
        className={cn('hover:bg-hover', isSelected && 'bg-pressed hover:bg-pressed')}
      >
        <td colSpan={shortcut ? 1 : 2} className="rounded-l-control last:rounded-r-control">
          {link ? (
            <Link {...link} tabIndex={-1} aria-current={false} className={LOOK} onClick={menu.props.onClose}>
              {content}
            </Link>
          ) : (
            <button type="button" tabIndex={-1} className={LOOK} onClick={() => menu.select(row)}>
              {content}
            </button>
          )}
        </td>
        {shortcut && (
          <td className="rounded-r-control">
            <ShortcutToggle {...{ shortcut, isSelected }} onToggle={() => (menu.selectedKey = row.key)} />
          </td>
        )}
      </tr>
    </>
  );
});

/** Tab leads from the search field to the toggle of the highlighted row. */
const ShortcutToggle = observer(function ShortcutToggle({
  shortcut,
  isSelected,
  onToggle,
}: {
  shortcut: NonNullable<MenuRow['shortcut']>;
  isSelected: boolean;
  /** Called when the user adds or removes the shortcut. The list then grows or shrinks, and the highlight must stay on this row. */
  onToggle: () => void;
}) {
  const shortcuts = useService(Shortcuts);
  const isKept = shortcuts.has(shortcut);

  return (
    <button
      type="button"
      tabIndex={isSelected ? 0 : -1}
      aria-pressed={isKept}
      aria-label={`Keep ${shortcut.title} as a shortcut`}
      title={isKept ? 'Remove the shortcut' : 'Keep as a shortcut'}
      className={cn(
        'grid size-9 cursor-pointer place-items-center rounded-control hover:bg-pressed touch:size-11',
        isKept ? 'text-accent-ink' : 'text-ink-subtle',
      )}
      onClick={() => {
        onToggle();
        shortcuts.toggle(shortcut);
      }}
    >
      <Icon name="star" className={isKept ? 'fill-current' : undefined} />
    </button>
  );
});
