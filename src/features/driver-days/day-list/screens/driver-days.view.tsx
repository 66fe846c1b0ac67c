import { routeView } from '@core/router/route-view';
import { useApp, useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { MOST_HOURS_LATE } from '@features/plans/summary/use-still-going-on';
import { LeftOutNotice } from '@features/record-controls/also-waiting/left-out-notice';
import { isBefore } from '@lib/dates/compare-dates';
import { formatDay } from '@lib/dates/format-in-zone';
import { addHours } from '@lib/dates/instant';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { BtnWell } from '@ui/buttons/btn-well';
import { Card } from '@ui/cards/card';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { Switch } from '@ui/inputs/switch';
import { Spinner } from '@ui/loading/spinner';
import { PageLayout } from '@ui/page/page-layout';
import { NearView } from '@ui/scrolling/near-view';
import { EmptyState } from '@ui/states/empty-state';
import { FailedPart } from '@ui/states/failed-part';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { daysOwnerOf } from '../day-access';
import { DayFilterInfo } from '../day-filters';
import { DayRow, type DayRowProps } from '../day-row';
import { groupByDate, loadOvernightDays } from '../listed-days';
import { matchesList } from '../matches-list';
import { type IndexDriverDay, type IndexShift, SHIFT_WARNING_KEYS } from '../records/index-driver-day';
import { VisibleMeta } from '../visible-meta';
import { DriverDaysRoute, type DriverDaysScreen } from './driver-days.route';

const FILTER_KEYS = 'trucker,trailer,tractor,trailer_classification,driver';
const SHIFTS_PER_PAGE = 25;
const REFRESH_MS = 5 * 60_000;

type Flag = {
  [Name in keyof DriverDaysScreen]: DriverDaysScreen[Name] extends boolean ? Name : never;
}[keyof DriverDaysScreen];

const TOGGLES = [
  ['loadShiftStats', 'Shift Warnings'],
  ['showShiftOverlaps', 'Overlaps'],
  ['isShowingOvernightDriverDays', 'Show Overnights'],
  ['withMissingTimeCardApprovals', 'Missing Approvals'],
  ['isShowingShiftsWithoutBusinessUnit', 'Without Business Unit'],
  ['isShowingAttachments', 'Attachments'],
] as const satisfies readonly (readonly [Flag, string])[];

const NONE = {
  icon: 'driver-day',
  title: 'Nobody drove',
  description: 'A driver day begins when a driver is assigned to a shift.',
} as const;

/** Two of the switches hide the other driver days. */
const NONE_OF_KIND = {
  icon: 'search',
  title: 'No such driver days',
  description: 'Switch off "Missing Approvals" and "Without Business Unit" to see all.',
} as const;

/** Returns when the time card ends. Without a card, night work may run late. */
function latestEndOf({ timeCards: [card], jobScheduleShift: planned }: IndexShift): Maybe<Date> {
  return card?.endAtDate ?? (planned?.endAt && addHours(planned.endAt, MOST_HOURS_LATE));
}

export const DriverDaysView = routeView(DriverDaysRoute, ({ route, screen, modelTask }) => {
  const ownerKind = daysOwnerOf(route).kind;
  const app = useApp();
  const store = useService(Store);
  const visibleMeta = useViewState(VisibleMeta, {});
  const { startOn, endOn } = modelTask.value ?? route.request;

  const info = useComputedTask({ ...route.owner, startOn, endOn }, () =>
    saveValues(
      store.create('trucker-shift-set-model-filter-info', {
        filterKeys: FILTER_KEYS,
        scopeFilters: { ...route.owner, 'start-on-min': startOn, 'start-on-max': endOn },
      }),
    ),
  );

  // Loaded separately, so that the list shows without waiting for these days, and also if they fail.
  const loadingOvernight = useComputedTask(modelTask.value, function* (listed) {
    return listed ? yield* loadOvernightDays(app, listed) : [];
  });
  // The office goes by this list when it calls drivers who owe a time card.
  useRefreshWhileShown(modelTask, { every: REFRESH_MS });
  useRefreshWhileShown(loadingOvernight, { every: REFRESH_MS });

  const matching = (all: readonly IndexDriverDay[] = []) => all.filter((day) => matchesList(day, screen));
  const days = matching(modelTask.value?.days);
  const overnightDays = matching(loadingOvernight.value);
  const shownOvernight = screen.isShowingOvernightDriverDays ? overnightDays : [];
  const now = useService(Clock).now();
  const stillAtWork = overnightDays.filter(({ tenderJobScheduleShifts: shifts }) =>
    shifts.some((shift) => isBefore(now, latestEndOf(shift))),
  );
  const groups = groupByDate(days, startOn, endOn);
  const hidesDays = screen.withMissingTimeCardApprovals || screen.isShowingShiftsWithoutBusinessUnit;
  const toggles = TOGGLES.filter(([name]) => name !== 'isShowingAttachments' || ownerKind === 'trucker');
  const rowProps = { screen, ownerKind, visibleMeta };

  function toggle(name: (typeof TOGGLES)[number][0]) {
    screen[name] = !screen[name];
    // This switch hides the filter by business unit. A unit that was chosen before would then leave nothing to show.
    if (screen.isShowingShiftsWithoutBusinessUnit) screen.businessUnits = '';
  }

  return (
    <DayFilterInfo value={info}>
      <PageLayout
        title="Driver Days"
        subtitle="The shifts that each driver works on a day"
        icon="driver-day"
        width="full"
        toolbar={
          <div className="grid w-full grid-cols-1 gap-3">
            <ListFilters screen={screen} shownCount={8} />
            <BtnWell isOneLineOnPhone className="print:flex">
              {toggles.map(([name, label]) => (
                <Switch key={name} label={label} value={screen[name]} onChange={() => toggle(name)} />
              ))}
            </BtnWell>
          </div>
        }
      >
        {screen.loadShiftStats && <ShiftStats days={[...shownOvernight, ...days]} />}
        {screen.isShowingOvernightDriverDays && (
          <FailedPart heading="The drivers of the night before could not be loaded" from={loadingOvernight} />
        )}
        {!screen.startOn && !screen.isShowingOvernightDriverDays && stillAtWork.length > 0 && (
          <LeftOutNotice onShow={() => toggle('isShowingOvernightDriverDays')}>
            Still at work from the night before: {countOf(stillAtWork.length, 'driver')}.
          </LeftOutNotice>
        )}
        <Loaded from={modelTask}>
          {() =>
            shownOvernight.length + groups.length === 0 ? (
              <EmptyState {...emptyOrNoMatches(screen, hidesDays ? NONE_OF_KIND : NONE)} />
            ) : (
              <div className="grid grid-cols-1 gap-4">
                {shownOvernight.length > 0 && (
                  <Group title="Still at Work From the Night Before" days={shownOvernight} {...rowProps} />
                )}
                {groups.map(({ day, driverDays }) => (
                  <Group key={day} title={formatDay(day, 'dddd, MMMM D')} days={driverDays} {...rowProps} />
                ))}
              </div>
            )
          }
        </Loaded>
      </PageLayout>
    </DayFilterInfo>
  );
});

interface GroupProps extends Omit<DayRowProps, 'day'> {
  title: string;
  days: readonly IndexDriverDay[];
}

const Group = observer(function Group({ title, days, ...rowProps }: GroupProps) {
  return (
    <Card title={title} subtitle={countOf(days.length, 'driver day')} shouldAnimate={false}>
      {days.length === 0 ? (
        <EmptyState isCompact title="None on this day" />
      ) : (
        <ul aria-label={title} className="divide-y">
          {days.map((day) => (
            <NearView key={day.id} as="li" height={72} placeholder={day.driver?.name ?? 'Driver'}>
              <DayRow day={day} {...rowProps} />
            </NearView>
          ))}
        </ul>
      )}
    </Card>
  );
});

/** Loads the values from which the rows work out their warnings. */
const ShiftStats = observer(function ShiftStats({ days }: { days: readonly IndexDriverDay[] }) {
  const queryAll = useService(QueryAll);
  const ids = days.flatMap((day) => day.tenderJobScheduleShifts.map(({ id }) => id));

  const loading = useComputedTask(ids, function* (shiftIds) {
    yield* queryAll.byIds('driver-day.index.tender-job-schedule-shift', shiftIds, {
      fields: { 'tender-job-schedule-shifts': 'id' },
      meta: { tender_job_schedule_shift: SHIFT_WARNING_KEYS },
      page: { limit: SHIFTS_PER_PAGE },
    });

    return true;
  });

  return loading.isLoading ? (
    <Spinner label="Loading the warnings" />
  ) : (
    <FailedPart heading="The warnings could not be loaded" from={loading} />
  );
});
