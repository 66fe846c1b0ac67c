import { uniq, uniqBy } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { DateStepper } from '@ui/dates/date-stepper';
import { Switch } from '@ui/inputs/switch';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { SWITCHES } from './board';
import { useBoard } from './board-context';

export const BoardToolbar = observer(function BoardToolbar() {
  const board = useBoard();
  const { shifts } = board;
  const { screen } = board.props;
  const [isAsked, setAsked] = useState(false);

  const isFiltered = !!(
    screen.startSite ??
    screen.materialType ??
    screen.trailerClassification ??
    shifts.selectedJobName
  );
  const isAnyOpen = shifts.groups.some(({ jobId }) => shifts.isOpen(jobId));

  return (
    <div className="grid w-full grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center gap-2">
        <DateStepper value={board.day} onChange={board.showDay} />
        <Switch
          label="Hide Assigned"
          value={screen.isHidingAssigned}
          onChange={(isOn) => (screen.isHidingAssigned = isOn)}
        />
        <BtnToggle icon="filter" isActive={isAsked || isFiltered} onClick={() => setAsked(!isAsked)}>
          Filters
        </BtnToggle>
        <PopoverPanel aria-label="Options" trigger={<Btn icon="sliders">Options</Btn>}>
          <div className="grid grid-cols-1 gap-3">
            {(Object.keys(SWITCHES) as (keyof typeof SWITCHES)[]).map((key) => (
              <Switch
                key={key}
                label={SWITCHES[key]}
                value={board.isOn(key)}
                onChange={(isOn) => board.turn(key, isOn)}
              />
            ))}
            <Switch
              label="Show driver statistics"
              value={screen.isShowingDriverStats}
              onChange={(isOn) => (screen.isShowingDriverStats = isOn)}
            />
          </div>
        </PopoverPanel>
        {shifts.groups.length > 1 && (
          <Btn variant="ghost" onClick={() => shifts.expandAll(!isAnyOpen)}>
            {isAnyOpen ? 'Collapse All' : 'Expand All'}
          </Btn>
        )}
      </div>

      {(isAsked || isFiltered) && <Filters />}
    </div>
  );
});

const Filters = observer(function Filters() {
  const { shifts, props } = useBoard();
  const { all } = shifts;
  const jobNames = uniq(compact(all.map(({ jobProductionPlan }) => jobProductionPlan?.jobName)));

  const filters = [
    ['startSite', 'Start site', all.map(({ jobScheduleShift }) => jobScheduleShift?.startSite)],
    ['materialType', 'Material', all.flatMap(({ job }) => job?.materialTypes)],
    ['trailerClassification', 'Trailer class', all.map((shift) => shift.lineupTrailerClassification)],
  ] as const;

  return (
    <div className="grid grid-cols-2 gap-3 lg:grid-cols-4">
      <Select
        label="Job"
        isClearable
        blankLabel="Any"
        options={jobNames.map((name) => ({ value: name, label: name }))}
        value={shifts.selectedJobName}
        selectedLabel={shifts.selectedJobName}
        onChange={(name) => (shifts.selectedJobName = name)}
      />
      {filters.map(([key, label, records]) => (
        <Select
          key={key}
          label={label}
          isClearable
          blankLabel="Any"
          options={idOptions(uniqBy(compact<Named>(records), 'id'), 'name')}
          value={props.screen[key]}
          selectedLabel="None on this day"
          onChange={(id) => (props.screen[key] = id)}
        />
      ))}
    </div>
  );
});

interface Named {
  id: string;
  name: string | null | undefined;
}
