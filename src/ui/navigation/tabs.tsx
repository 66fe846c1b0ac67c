import type { ReactNode } from 'react';
import { Tabs as AriaTabs, Tab, TabList, TabPanel } from 'react-aria-components';
import { KeepsEntries } from '../inputs/keeps-entries';
import { inNextFrame } from '../scrolling/in-next-frame';
import { TAB, TAB_BAR, TabLabel, type TabLook } from './tab-look';

interface TabsProps<Id extends string> {
  'aria-label': string;
  tabs: readonly (TabLook & { id: Id })[];
  selected: Id;
  onSelect: (id: Id) => void;
  /** The content of the selected tab. */
  children: ReactNode;
}

/** Scrolls the bar to the tab that is open at first. Only the bar scrolls, and not the page. */
function reveal(tab: HTMLElement | null): (() => void) | undefined {
  const bar = tab?.parentElement;
  if (!bar) return undefined;

  return inNextFrame(() => {
    const [inner, outer] = [tab.getBoundingClientRect(), bar.getBoundingClientRect()];
    bar.scrollLeft += Math.max(0, inner.right - outer.right) - Math.max(0, outer.left - inner.left);
  });
}

/** Tabs within one screen. For tabs that are screens of their own, use `NavTabs`. */
export function Tabs<Id extends string>({
  'aria-label': label,
  tabs,
  selected,
  onSelect,
  children,
}: TabsProps<Id>) {
  return (
    <AriaTabs selectedKey={selected} onSelectionChange={(id) => onSelect(id as Id)}>
      <TabList aria-label={label} className={TAB_BAR}>
        {tabs.map(({ id, ...look }) => (
          <Tab key={id} ref={id === selected ? reveal : undefined} id={id} className={TAB}>
            <TabLabel {...look} />
          </Tab>
        ))}
      </TabList>
      <TabPanel id={selected} className="pt-4">
        <KeepsEntries items={[{ id: selected, children }]} keyOf={({ id }) => id}>
          {(tab) => tab.children}
        </KeepsEntries>
      </TabPanel>
    </AriaTabs>
  );
}
