import { observer } from 'mobx-react-lite';
import { type ReactNode, use, useLayoutEffect, useMemo, useState } from 'react';
import { type Entries, KeptEntries } from './entries';

interface Drawn<Item> {
  key: string;
  item: Item;
  entries: Set<Entries>;
}

interface Props<Item> {
  items: readonly Item[];
  keyOf: (item: Item) => string;
  /** The class of the element around each item. Use null for table rows, which have no such element. */
  className?: string | null;
  children: (item: Item) => ReactNode;
}

/**
 * Draws the items that a page shows now, such as search results or the open tab. If an item disappears while it has unsaved
 * entries, it stays hidden. When it shows again, its entries are still there.
 */
export const KeepsEntries = observer(function KeepsEntriesOf<Item>(props: Props<Item>) {
  const { items, keyOf, className, children } = props;
  const [last] = useState<{ drawn: readonly Drawn<Item>[] }>({ drawn: [] });

  const entriesByKey = new Map(last.drawn.map(({ key, entries }) => [key, entries]));
  const shown = items.map((item): Drawn<Item> => {
    const key = keyOf(item);
    return { key, item, entries: entriesByKey.get(key) ?? new Set() };
  });
  const keys = new Set(shown.map(({ key }) => key));
  const leftOut = last.drawn.filter(
    ({ key, entries }) => !keys.has(key) && [...entries].some(({ hasChanges }) => hasChanges),
  );
  const drawn = [...shown, ...leftOut];
  useLayoutEffect(() => void (last.drawn = drawn));

  return drawn.map(({ key, item, entries }) => (
    <Kept key={key} entries={entries} isLeftOut={!keys.has(key)} className={className}>
      {children(item)}
    </Kept>
  ));
});

interface KeptProps {
  entries: Set<Entries>;
  isLeftOut: boolean;
  className?: string | null;
  children: ReactNode;
}

function Kept({ entries, isLeftOut, className, children }: KeptProps) {
  const outer = use(KeptEntries).within;
  const kept = useMemo(() => ({ within: [...outer, entries], isLeftOut }), [outer, entries, isLeftOut]);

  return (
    <KeptEntries value={kept}>
      {className === null ? (
        children
      ) : (
        <div hidden={isLeftOut} className={className}>
          {children}
        </div>
      )}
    </KeptEntries>
  );
}
