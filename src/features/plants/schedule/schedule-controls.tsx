import { Btn } from '@ui/buttons/btn';
import { FilterControl } from '@ui/filters/filter-control';
import { Switch } from '@ui/inputs/switch';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { ScheduleScreen } from './schedule-screen';

interface Props {
  screen: ScheduleScreen;
  children?: ReactNode;
}

export const ScheduleControls = observer(function ScheduleControls({ screen, children }: Props) {
  return (
    <>
      <FilterControl screen={screen} name="startOn" place="bar" />
      {children}
      <Switch
        label="Jobs"
        value={screen.isShowingSegments}
        onChange={(isOn) => (screen.isShowingSegments = isOn)}
      />
      <Switch
        label="Summary Tables"
        value={screen.isShowingSummaryTables}
        onChange={(isOn) => (screen.isShowingSummaryTables = isOn)}
      />
      {screen.isFiltered && (
        <Btn variant="ghost" onClick={screen.reset}>
          Reset
        </Btn>
      )}
    </>
  );
});
