import { useService } from '@core/services/use-service';
import { Scroller } from '@session/layout/scroller';
import { Observer, observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { FIRST_ROWS } from '../scrolling/use-near-rows';
import { ListedPages } from '../states/listed-pages';
import { LoadedItems, type LoadedItemsProps } from '../states/loaded-items';
import { List, type ListProps } from './list';
import { EntryIndex } from './list-context';

interface LoadedListProps<Item>
  extends Omit<LoadedItemsProps<Item>, 'children'>, Omit<ListProps, 'children'> {
  /** Lets the rows appear one after another, unless the user returns to a place further down. */
  shouldAnimate?: boolean;
  /** Draws one row, which then observes its own record. */
  children: (item: Item) => ReactNode;
}

/** Shows a list in all its states: loading, empty, failed and full. More pages load as the user scrolls. */
export const LoadedList = observer(function LoadedList<Item extends { id: string; clientId?: string }>({
  'aria-label': label,
  size,
  format,
  className,
  shouldAnimate,
  showIndex,
  children: renderRow,
  ...props
}: LoadedListProps<Item>) {
  const scroller = useService(Scroller);
  const [wasEnteredAtTop] = useState(() => !scroller.hasBackTransition);

  return (
    <LoadedItems {...props}>
      {(items) => (
        // A table within a row does not show the items of this list.
        <ListedPages value={undefined}>
          <List aria-label={label} {...{ size, format, showIndex, className }} isInset={props.isInset}>
            {items.map((item, index) => (
              <EntryIndex
                key={item.clientId ?? item.id}
                value={shouldAnimate && wasEnteredAtTop && index < FIRST_ROWS ? index : undefined}
              >
                <Observer>{() => <>{renderRow(item)}</>}</Observer>
              </EntryIndex>
            ))}
          </List>
        </ListedPages>
      )}
    </LoadedItems>
  );
});
