import { useService } from '@core/services/use-service';
import { Btn } from '@ui/buttons/btn';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { Switch } from '@ui/inputs/switch';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import { MultiSelect } from '@ui/selects/multi-select';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { DisplaySettings } from '../display-settings';
import { GROUPINGS } from '../driver-entries';
import type { BoardProps } from '../status-board';
import { FILTER_KINDS, labelOfChoice } from '../status-filters';

const TIMES = [
  { value: 'all', label: 'All' },
  { value: 'day', label: 'Day' },
  { value: 'night', label: 'Night' },
];

const GROUPING_OPTIONS = Object.entries(GROUPINGS).map(([value, { label }]) => ({ value, label }));

export const StatusToolbar = observer(function StatusToolbar({ board }: BoardProps) {
  const { screen, filterNames } = board;
  const chosenCount = filterNames.filter((name) => board.selectedIds(name).length > 0).length;
  const [isFiltering, setIsFiltering] = useState(false);

  return (
    <div className="grid w-full grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center gap-2">
        <Select
          label="Group drivers"
          isLabelHidden
          className="w-44"
          options={GROUPING_OPTIONS}
          value={screen.groupBy || 'driverId'}
          onChange={(key) => {
            board.openGroupKeys = undefined;
            screen.groupBy = key;
          }}
        />
        <BtnGrp
          aria-label="Time of the shifts"
          options={TIMES}
          selected={screen.time}
          onSelect={(time: string) => (screen.time = time)}
        />
        <Btn icon="filter" aria-expanded={isFiltering} onClick={() => setIsFiltering(!isFiltering)}>
          {chosenCount > 0 ? `Filters (${chosenCount})` : 'Filters'}
        </Btn>
        <PopoverPanel aria-label="Shown parts" trigger={<Btn icon="cog">Customize</Btn>}>
          <ShownParts />
        </PopoverPanel>
        {board.openGroupKeys !== undefined && (
          <Btn variant="ghost" onClick={() => (board.openGroupKeys = undefined)}>
            Expand All
          </Btn>
        )}
      </div>

      {isFiltering && (
        <div className="grid grid-cols-1 gap-3 sm:grid-cols-2 lg:grid-cols-3 2xl:grid-cols-6">
          {filterNames.map((name) => (
            <MultiSelect
              key={name}
              label={FILTER_KINDS[name].label}
              options={board
                .choicesOf(name)
                .map((choice) => ({ value: choice.id, label: labelOfChoice(choice) }))}
              value={board.selectedIds(name)}
              onChange={(ids) => board.select(name, ids)}
            />
          ))}
        </div>
      )}
    </div>
  );
});

const ShownParts = observer(function ShownParts() {
  const display = useService(DisplaySettings);

  return (
    <div className="grid gap-2">
      {display.parts.map(({ part, label }) => (
        <Switch
          key={part}
          label={label}
          value={!display.isHidden(part)}
          onChange={() => display.toggle(part)}
        />
      ))}
    </div>
  );
});
