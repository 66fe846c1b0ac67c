import type { RecordOf } from '@core/store/record-types';
import type { DriverDayScreen } from './screens/driver-day.route';

export interface DayViewProps {
  driverDay: RecordOf<'trucker-shift-set'>;
  screen: DriverDayScreen;
  /** Behind what is showing. */
  reload: () => void;
}
