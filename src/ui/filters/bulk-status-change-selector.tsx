import { formatKey } from '@lib/labels/key-labels';
import { groupToMap } from '@lib/lists/group-by';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { type Option, readText, type TextOf } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';

interface Props<Item> {
  /** The selected records. */
  items: readonly Item[];
  groupByStatus: TextOf<NoInfer<Item>>;
  /** Returns the actions for the items of one status. */
  actionsFor: (items: readonly Item[], status: string) => readonly Option<string>[];
  /** Draws the button or the form that carries out the change. Shown after the user has chosen an action. */
  children: (change: { items: readonly Item[]; status: string; action: string }) => ReactNode;
}

/** Lets the user change the status of many records. They are grouped by status, because each status allows other actions. */
export const BulkStatusChangeSelector = observer(function BulkStatusChangeSelector<Item>(props: Props<Item>) {
  const [chosen, setChosen] = useState<{ status?: string; action?: string }>({});

  const groups = [...groupToMap(props.items, (item) => readText(item, props.groupByStatus))].filter(
    ([status]) => status,
  );
  const group = groups.find(([status]) => status === chosen.status) ?? groups[0];
  if (!group) return null;

  const [status, items] = group;
  const action = status === chosen.status ? chosen.action : undefined;

  return (
    <div className="flex flex-wrap items-center gap-2 max-sm:contents">
      <BtnGrp
        aria-label="Status to change"
        options={groups.map(([value, { length }]) => ({ value, label: `${formatKey(value)} (${length})` }))}
        selected={status}
        onSelect={(selected: string) => setChosen({ status: selected })}
      />
      <Select
        label="Change to"
        isLabelHidden
        blankLabel="Change to…"
        className="w-48"
        options={props.actionsFor(items, status)}
        value={action}
        onChange={(picked) => setChosen({ status, action: picked })}
      />
      {action && props.children({ items, status, action })}
    </div>
  );
});
