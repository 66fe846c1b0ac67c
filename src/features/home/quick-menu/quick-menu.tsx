import { Link } from '@core/router/link';
import { useService } from '@core/services/use-service';
import { fromPromise } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { useViewState } from '@core/views/use-view-state';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Page } from '@platform/page/page';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { Icon } from '@ui/icons/icon';
import { Spinner } from '@ui/loading/spinner';
import { Dialog } from '@ui/overlays/dialog';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, useEffect, useRef } from 'react';
import { asksForNewWindow } from '../fast-menu/follow-result';
import { type QuickMenuProps, QuickMenuState } from './quick-menu-state';
import type { QuickRow } from './quick-row';
import { SidePanel } from './side-panel';
import { TicketSearch } from './ticket-search';

/** A grid for the keyboard: the arrows move over the found records and their pages, and Shift+Enter fixes a record. */
export const QuickMenu = observer(function QuickMenu(props: QuickMenuProps) {
  const menu = useViewState(QuickMenuState, props);
  const field = useRef<HTMLInputElement>(null);

  // Moves the focus from the button to the field in which the number is typed.
  useEffect(() => {
    if (menu.isFindingTicket) field.current?.focus();
  }, [menu.isFindingTicket]);

  function press(event: KeyboardEvent) {
    if (event.key === 'ArrowDown') menu.moveRow(1);
    else if (event.key === 'ArrowUp') menu.moveRow(-1);
    else if (event.key === 'ArrowRight') menu.moveColumn(1);
    else if (event.key === 'ArrowLeft') menu.moveColumn(-1);
    else if (event.key === 'Enter' && event.shiftKey) menu.fix();
    else if (event.key === 'Enter') menu.open(asksForNewWindow(event));
    else return;

    event.preventDefault();
  }

  return (
    <Dialog title="Quick menu" size="lg" isDismissable onClose={props.onClose} actions={<CopyLink />}>
      <div className="flex items-center gap-2 border-b py-1">
        <Icon name="search" className="text-ink-subtle" />
        <input
          ref={field}
          id="quick-search-field"
          data-control
          aria-label="Find a record, then a page of it"
          autoComplete="off"
          spellCheck={false}
          placeholder="A record, or a record and a colon"
          className="h-11 min-w-0 grow bg-transparent text-base outline-none placeholder:text-ink-subtle"
          value={menu.text}
          onChange={(event) => menu.setText(event.target.value)}
          onKeyDown={press}
        />
        {menu.isSearching && <Spinner label="Searching..." />}
      </div>
      <ServerErrors errors={menu.errors} />
      <ul aria-label="Results" className="py-2">
        {menu.rows.map((row) => (
          <Row key={row.key} {...{ row, menu }} />
        ))}
      </ul>
      {menu.fixed?.subject && (
        <SidePanel
          key={menu.fixed.key}
          subject={menu.fixed.subject}
          link={menu.fixed.link}
          text={menu.text.split(':').at(-1)?.trim() ?? ''}
          onClearText={menu.clearDetail}
        />
      )}
      {menu.isFindingTicket && <TicketSearch text={menu.text.trim()} />}
    </Dialog>
  );
});

const Row = observer(function Row({ row, menu }: { row: QuickRow; menu: QuickMenuState }) {
  const isSelected = menu.selectedRow?.key === row.key;
  const element = useRef<HTMLLIElement>(null);

  useEffect(() => {
    if (isSelected) element.current?.scrollIntoView?.({ block: 'nearest' });
  }, [isSelected]);

  return (
    <li
      ref={element}
      aria-current={isSelected}
      className={cn(
        'flex flex-wrap items-center gap-2 rounded-control px-2 py-1.5',
        isSelected && 'bg-pressed',
      )}
    >
      <Icon name={row.icon} className="shrink-0 text-ink-subtle" />
      {row.onSelect ? (
        <button type="button" className="cursor-pointer touch:min-h-11" onClick={row.onSelect}>
          {row.title}
        </button>
      ) : (
        <span className="min-w-0 grow basis-40">
          <span className="block truncate">{row.title}</span>
          <span className="block truncate text-xs text-ink-muted">{row.subtitle}</span>
        </span>
      )}
      {menu.options(row).map((option) => {
        const isChosen = isSelected && menu.selectedOption?.title === option.title;

        return (
          <Link
            key={option.title}
            {...option.link}
            aria-current={isChosen}
            className={cn(
              'rounded-control border px-2 py-1 text-sm hover:bg-hover',
              isChosen && 'quick-menu-currently-selected border-accent-ink bg-accent-soft',
            )}
            onClick={menu.props.onClose}
          >
            {option.title}
          </Link>
        );
      })}
    </li>
  );
});

function CopyLink() {
  const page = useService(Page);
  const flashMessages = useService(FlashMessages);
  const copyTask = useTask({ policy: 'drop' }, function* () {
    try {
      yield* fromPromise(() => page.copy(page.shareableAddress));
      flashMessages.success('A link to the current page was copied to your clipboard.');
    } catch {
      flashMessages.error('There was an error copying the link to your current page to your clipboard.');
    }
  });

  return (
    <Btn icon="copy" onClick={copyTask.start}>
      Copy Link to This Page
    </Btn>
  );
}
