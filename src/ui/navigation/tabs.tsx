import type { ReactNode } from 'react';
import { Tabs as AriaTabs, Tab, TabList, TabPanel } from 'react-aria-components';
import { TAB, TAB_BAR, TabLabel, type TabLook } from './tab-look';

interface TabsProps<Id extends string> {
  'aria-label': string;
  tabs: readonly (TabLook & { id: Id })[];
  selected: Id;
  onSelect: (id: Id) => void;
  className?: string;
  /** The content of the selected tab. */
  children: ReactNode;
}

/** Tabs within one screen. For tabs that are screens of their own, use `NavTabs`. */
export function Tabs<Id extends string>({
  'aria-label': label,
  tabs,
  selected,
  onSelect,
  className,
  children,
}: TabsProps<Id>) {
  return (
    <AriaTabs selectedKey={selected} onSelectionChange={(id) => onSelect(id as Id)} className={className}>
      <TabList aria-label={label} className={TAB_BAR}>
        {tabs.map(({ id, ...look }) => (
          <Tab key={id} id={id} className={TAB}>
            <TabLabel {...look} />
          </Tab>
        ))}
      </TabList>
      <TabPanel id={selected} className="pt-4">
        {children}
      </TabPanel>
    </AriaTabs>
  );
}
