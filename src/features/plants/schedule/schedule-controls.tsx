import { BtnToggle } from '@ui/buttons/btn-toggle';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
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
      <DateRangeFilter
        label="Days"
        isLabelHidden
        offersSingleDay
        value={screen.days}
        onChange={(days) => screen.setDateRange(days)}
      />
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
