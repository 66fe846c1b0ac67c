import type { App } from '@core/services/app';
import { useApp } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Fetch } from '@data/persistence/fetch';
import { Store } from '@data/store/store';
import { DiagnosticRows } from '@features/shell/location-tracking/status/device-diagnostics';
import { addHours, type Instant } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { CardSection } from '@ui/cards/card-section';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import type { Shift, ShiftProps } from '../frame/shift';

const HOURS_BEFORE = 2;
const HOURS_AFTER = 14;

/** Shows the reports of the driver's phone around a working shift. Look here if a truck was missing on the map. */
export const ShiftDeviceDiagnostics = observer(function ShiftDeviceDiagnostics({ shift }: ShiftProps) {
  const app = useApp();
  const formatDateTime = useFormatDateTime();

  const { current: diagnostics } = useComputedTask(
    [shift.id, shift.sellerOperationsContactId],
    function* ([, user]) {
      const startedAt = user && ((yield* parkingSiteStartOf(app, shift)) ?? shift.startAt);
      if (!startedAt) return [];

      return yield* app.use(QueryAll).perform('device-diagnostic', {
        sort: '-created-at',
        include: 'device',
        filter: {
          user,
          createdAtMin: addHours(startedAt, -HOURS_BEFORE).toISOString(),
          createdAtMax: addHours(startedAt, HOURS_AFTER).toISOString(),
        },
      });
    },
  );

  return (
    <LoadedItems
      from={diagnostics}
      empty={{ icon: 'mobile', title: 'No reports around this shift', isCompact: true }}
    >
      {(reports) =>
        reports.map(({ id, createdAt, payload }) => (
          <CardSection
            key={id}
            sectionName={`diagnostic-${id}`}
            title={formatDateTime(createdAt, 'ddd LT', { timeZone: zoneOf(shift) })}
          >
            <DiagnosticRows payload={payload} />
          </CardSection>
        ))
      }
    </LoadedItems>
  );
});

/** Returns when the driver left the parking site, because the day begins there and not at the first shift. */
function* parkingSiteStartOf(app: App, { truckerShiftSetId: dayId }: Shift): Flow<Maybe<Instant>> {
  if (!dayId) return null;

  const day = app.use(Store).peek('trucker-shift-set', dayId);
  if (day) return day.parkingSiteStartAt;

  const startAt = yield* app.use(Fetch).attribute('trucker-shift-set', dayId, 'parking-site-start-at');
  return typeof startAt === 'string' && startAt ? startAt : null;
}
