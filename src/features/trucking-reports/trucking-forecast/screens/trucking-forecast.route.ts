import { Route } from '@core/router/route';
import { addDays, lastDayOf } from '@lib/dates/day';
import { filters } from '@ui/filters/filters';
import type { Period } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';

const COMING_WEEK: Period = {
  default: (today) => ({ startOn: today, endOn: addDays(today, 6) }),
  presets: (today) => [
    { label: 'Next 7 Days', startOn: today, endOn: addDays(today, 6) },
    { label: 'Next 14 Days', startOn: today, endOn: addDays(today, 13) },
    { label: 'Rest of the Month', startOn: today, endOn: lastDayOf('month', today) },
  ],
};

class TruckingForecastScreen extends reportScreen(
  { ...COMING_WEEK, as: ['startDate', 'endDate'] },
  {
    hasManagerAssignment: filters.yesNo({
      as: 'hasManagerAssignment',
      sentAs: 'has-manager-assignment',
      label: 'Manager',
      yes: 'Assigned',
      no: 'Unassigned',
    }),
    selectedTime: filters.choice({
      as: 'selectedTime',
      label: 'Time',
      options: ['day', 'night'],
      default: 'all',
      isLocal: true,
      isStanding: true,
      sentAs: false,
    }),
  },
) {}

export class TruckingForecastRoute extends Route {
  override screen = this.screenState(TruckingForecastScreen);
}
