import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { useComputedTask } from '@core/views/use-computed-task';
import { GoogleMapsService } from '@data/directions/google-maps-service';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { MovementObservations } from '@features/driver-movement/cycles/movement-observations';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { compact, isPresent, type Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { coordinatesOf, latLngOfSite } from '@platform/maps/geometry';
import { CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { InlineEditor } from '@ui/inline-editors/inline-editor';
import { NumberInput } from '@ui/inputs/number-input';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { minutesText } from '../panels/quantity-text';
import type { MonitorProps } from '../plan-monitor';
import { segmentAt } from '../production/planned-quantity';
import { CycleChart } from './cycle-chart';

const PROXIMITY_METERS = 1000;

/** Compares how long the cycles take with how long they should take. */
export const CyclesPanel = observer(function CyclesPanel(props: MonitorProps) {
  const { plan } = props;
  const planned = plan.plannedProductiveCycleMinutes;

  return (
    <>
      <CardBody>
        <CycleChart {...props} />
      </CardBody>
      <PossibleCycleMinutes {...props} />
      {planned !== null && <CardRow label="Planned Productive Cycle">{minutesText(planned)}</CardRow>}
      <DrivingMinutes {...props} />
      <PastCycles {...props} />
      <MovementObservations planIds={[plan.id]} timeZoneId={plan.zone} />
    </>
  );
});

const PossibleCycleMinutes = observer(function PossibleCycleMinutes({ monitor, plan }: MonitorProps) {
  const flashMessages = useService(FlashMessages);
  const minutes = plan.observedPossibleCycleMinutes;

  function* save(typed: Maybe<number>): Flow {
    const values = {
      observedPossibleCycleMinutes: typed ?? null,
      lockObservedPossibleCycleMinutes: isPresent(typed),
    };

    yield* saveValues(plan, values);
    flashMessages.success(
      'The Possible (GPS) cycle time was updated. The actual surplus will be recalculated accordingly.',
    );
    monitor.refreshTask.start(true);
  }

  return (
    <CardRow label="Possible (GPS) Cycle">
      <InlineEditor
        label="Possible cycle minutes"
        value={minutes}
        display={`${minutesText(minutes)}${plan.lockObservedPossibleCycleMinutes ? ' (entered by hand)' : ''}`}
        isDisabled={!plan.meta.current_user_can_update}
        rules={validates.number({ gte: 0, allowBlank: true })}
        save={save}
      >
        {(field) => <NumberInput {...field} suffix="min" />}
      </InlineEditor>
    </CardRow>
  );
});

/** Shows the driving minutes to the current material site and back. During a pause, it takes the furthest site. */
const DrivingMinutes = observer(function DrivingMinutes({ monitor, plan }: MonitorProps) {
  const maps = useService(GoogleMapsService);
  const segment = segmentAt(plan.segments, monitor.asOf ?? plan.lastRefreshedAt);
  const sites = segment?.quantity ? [segment.materialSite] : plan.materialSites;
  const places = [plan.jobSite, ...sites].map(latLngOfSite);

  const { value, isLoading } = useComputedTask(JSON.stringify(places), function* () {
    const [jobSite, ...materialSites] = places.map((place) => place && coordinatesOf(place));
    let longest = 0;
    if (!jobSite) return longest;

    for (const site of compact(materialSites)) {
      const there = yield* maps.getDrivingTime(jobSite, site);
      longest = Math.max(longest, there + (yield* maps.getDrivingTime(site, jobSite)));
    }

    return longest;
  }).current;

  return (
    <CardRow label="Driving per Cycle" isLoading={isLoading}>
      {minutesText(value || null)}
    </CardRow>
  );
});

/** Shows how long the same hauls took on earlier days. */
const PastCycles = observer(function PastCycles({ plan }: MonitorProps) {
  const store = useService(Store);
  const sites = uniq(compact(plan.segments.map(({ segment }) => segment.materialSite)));

  const comparisons = useComputedTask(sites.map(({ id }) => id).join(), function* () {
    const jobSite = latLngOfSite(plan.jobSite);
    const found = [];

    for (const site of sites) {
      const place = latLngOfSite(site);
      if (!jobSite || !place) continue;

      const comparison = yield* saveValues(store.create('cycle-time-comparison'), {
        coordinatesOne: [jobSite.lat, jobSite.lng],
        coordinatesTwo: [place.lat, place.lng],
        proximityMeters: PROXIMITY_METERS,
        transactionAtMax: plan.startAt,
      });
      found.push({ site, comparison });
      for (const { segment } of plan.segments)
        if (segment.materialSite === site) segment.cycleTimeComparison = comparison;
    }

    return found;
  });

  return (
    <>
      {comparisons.value?.map(({ site, comparison }) => (
        <CardRow key={site.id} label={joinPresent(['Earlier Hauls from', site.name])}>
          {comparison.cycleCount
            ? `${minutesText(comparison.roundTripDrivingMinutesMedian)} of driving, the median of ${comparison.cycleCount} cycles`
            : null}
        </CardRow>
      ))}
      <FailedPart heading="Earlier hauls could not be compared" from={comparisons} />
    </>
  );
});
