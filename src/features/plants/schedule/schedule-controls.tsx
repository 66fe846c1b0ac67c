import { BtnToggle } from '@ui/buttons/btn-toggle';
import { FilterControl } from '@ui/filters/filter-control';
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
      <BtnToggle
        isActive={screen.isShowingSegments}
        onClick={() => (screen.isShowingSegments = !screen.isShowingSegments)}
      >
        Jobs
      </BtnToggle>
      <BtnToggle
        isActive={screen.isShowingSummaryTables}
        onClick={() => (screen.isShowingSummaryTables = !screen.isShowingSummaryTables)}
      >
        Summary Tables
      </BtnToggle>
    </>
  );
});
