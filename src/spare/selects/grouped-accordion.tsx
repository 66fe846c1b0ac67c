import { groupToMap } from '@lib/lists/group-by';
import { Icon } from '@ui/icons/icon';
import { useScrollIntoView } from '@ui/scrolling/use-scroll-into-view';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { Button, Disclosure, DisclosureGroup, DisclosurePanel } from 'react-aria-components';

interface Props<Item, Group> {
  items: readonly Item[];
  /** The related record that an item is listed under. */
  groupOf: (item: Item) => Group | null | undefined;
  labelOf: (group: Group) => ReactNode;
  /** The group that is open at first. */
  openGroupId?: string | null;
  /** Scrolls to that group when the accordion appears. */
  scrollOnExpand?: boolean;
  onPanelToggle?: (groupId: string, isOpen: boolean) => void;
  children: (item: Item) => ReactNode;
}

const NO_GROUPING = 'no-grouping';

/** Lets the user choose from records that are grouped under other records, such as sites under customers. */
export const GroupedAccordion = observer(function GroupedAccordion<Item, Group extends { id: string }>(
  props: Props<Item, Group>,
) {
  const { items, groupOf, labelOf, openGroupId, scrollOnExpand, onPanelToggle, children } = props;
  const groups = groupToMap(items, (item) => groupOf(item)?.id ?? NO_GROUPING);

  const openGroup = useScrollIntoView<HTMLDivElement>({
    when: !!scrollOnExpand && groups.has(openGroupId ?? ''),
    offset: -200,
    duration: 100,
  });

  return (
    <DisclosureGroup
      allowsMultipleExpanded
      defaultExpandedKeys={openGroupId ? [openGroupId] : []}
      className="divide-y overflow-hidden rounded-card border bg-surface"
    >
      {[...groups].map(([id, members]) => {
        const group = groupOf(members[0]);

        return (
          <Disclosure
            key={id}
            id={id}
            ref={id === openGroupId ? openGroup : undefined}
            className="group"
            onExpandedChange={(isOpen) => onPanelToggle?.(id, isOpen)}
          >
            <Button
              slot="trigger"
              className="flex min-h-control-lg w-full cursor-pointer items-center gap-2 px-3 text-left font-medium focus-inset hover:bg-hover"
            >
              <Icon
                name="chevron-right"
                className="text-ink-subtle transition-transform group-data-expanded:rotate-90"
              />
              <span className="flex-1 truncate">{group ? labelOf(group) : 'Without Label'}</span>
              <span className="text-xs text-ink-subtle">{members.length}</span>
            </Button>
            <DisclosurePanel>
              <ul className="divide-y border-t">
                {members.map((item, index) => (
                  <li key={index} className="relative py-2 pr-3 pl-9">
                    {children(item)}
                  </li>
                ))}
              </ul>
            </DisclosurePanel>
          </Disclosure>
        );
      })}
    </DisclosureGroup>
  );
});
