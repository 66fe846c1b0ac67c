import { routeView } from '@core/router/route-view';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { Switch } from '@ui/inputs/switch';
import { ReportPage } from '@ui/reports/report-page';
import { Select } from '@ui/selects/select';
import { ForecastTables } from '../forecast-tables';
import { useForecast } from '../use-forecast';
import { OutlookRoute } from './outlook.route';

const SPANS = [0, 1, 3, 7, 14].map((value) => ({
  value,
  label: value === 0 ? 'Today' : `Today and ${value} more ${value === 1 ? 'day' : 'days'}`,
}));

const SWITCHES = {
  showDay: 'Day',
  showNight: 'Night',
  showTotal: 'Overall',
  approvedOnly: 'Approved Only',
  assignedOnly: 'Assigned Only',
} as const;

const WINDOWS = { showDay: 'day', showNight: 'night', showTotal: 'total' } as const;

const keysOf = <Table extends object>(table: Table) => Object.keys(table) as (keyof Table)[];

export const OutlookView = routeView(OutlookRoute, ({ screen }) => {
  const { startOn, endOn, daysAhead } = screen;

  const forecast = useForecast({
    startOn,
    endOn,
    filter: {
      broker: screen.params.branch_id,
      ...(screen.approvedOnly === 'yes' && { status: APPROVED_STATUSES.text }),
      ...(screen.assignedOnly === 'yes' && { 'has-manager-assignment': true }),
    },
  });

  return (
    <ReportPage
      title="Outlook"
      subtitle="How many trucks the coming days need"
      icon="calendar-days"
      toolbar={
        <>
          <Select
            label="Days"
            isLabelHidden
            size="sm"
            options={SPANS}
            value={daysAhead}
            selectedLabel={`Today and ${daysAhead} more days`}
            onChange={(days) => (screen.plusDays = days)}
          />
          {keysOf(SWITCHES).map((name) => (
            <Switch
              key={name}
              label={SWITCHES[name]}
              value={screen[name] === 'yes'}
              onChange={(isOn) => (screen[name] = isOn ? 'yes' : 'no')}
            />
          ))}
        </>
      }
      from={forecast}
      isEmpty={(days) => days.every((day) => day.total === 0)}
      empty={{ title: 'No trucks are planned', description: 'Look further ahead, or count all plans.' }}
    >
      {(days) => (
        <ForecastTables
          days={days}
          windows={keysOf(WINDOWS).flatMap((name) => (screen[name] === 'yes' ? [WINDOWS[name]] : []))}
        />
      )}
    </ReportPage>
  );
});
