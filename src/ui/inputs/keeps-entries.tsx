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
  /** Of the element round each item; null for the rows of a table, which have none. */
  className?: string | null;
  children: (item: Item) => ReactNode;
}

/**
 * Draws what a page shows for now: the rows that a search has found, or the tab that is open. One that is no longer among
 * them stays, out of sight, while the user has unsaved entries in it. They are there when it comes back.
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
