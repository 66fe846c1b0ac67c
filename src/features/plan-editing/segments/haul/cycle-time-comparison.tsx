import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { formatNumber } from '@lib/numbers/format-number';
import { ordinal } from '@lib/numbers/number-texts';
import type { Maybe } from '@lib/values/presence';
import { latLngOfSite } from '@platform/maps/geometry';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import type { SegmentForm } from '../segment-form';
import { netProductiveCycleTime, percentileOf } from './planned-cycle';

const PROXIMITY_METERS = 1000;

const inMinutes = (minutes: Maybe<number>) => (minutes == null ? null : `${Math.round(minutes)} min`);

/** Compares the planned truck cycle with the times that trucks have really taken between the two places. */
export const CycleTimeComparison = observer(function CycleTimeComparison({ form }: { form: SegmentForm }) {
  const store = useService(Store);
  const { plan } = form;

  const comparison = useComputedTask([plan.jobSiteId, form.materialSiteId], function* () {
    const [job, site] = [latLngOfSite(plan.jobSite), latLngOfSite(form.materialSite)];
    if (!job || !site) return null;

    return yield* saveValues(store.create('cycle-time-comparison'), {
      coordinatesOne: [job.lat, job.lng],
      coordinatesTwo: [site.lat, site.lng],
      proximityMeters: PROXIMITY_METERS,
      transactionAtMax: form.calculatedStartTime,
    });
  });

  const { value: observed, isComputing } = comparison;
  const planned = netProductiveCycleTime(
    {
      quantity: form.quantity,
      productionMinutes: form.productionMinutes,
      plannedUnproductiveMinutesPerHour: form.plannedUnproductiveMinutesPerHour,
      drivingMinutesPerCycle: form.drivingMinutesPerCycle ?? plan.drivingMinutesPerCycle,
    },
    plan,
  );
  const percentile = percentileOf(planned, observed?.percentiles);

  return (
    <div className="flex flex-col gap-3">
      <FailedPart from={comparison} />
      <Card shouldAnimate={false}>
        <CardCells>
          <CardCell
            label="Planned cycle"
            hint={planned === null && 'Needs the rate, the unproductive time and the plan’s truck cycle'}
          >
            {inMinutes(planned)}
          </CardCell>
          <CardCell
            label="Percentile"
            isLoading={isComputing}
            hint={observed && `of ${formatNumber(observed.cycleCount ?? 0)} observed cycles`}
          >
            {percentile && ordinal(percentile)}
          </CardCell>
          <CardCell label="Median driving time" isLoading={isComputing} hint="There and back">
            {inMinutes(observed?.roundTripDrivingMinutesMedian)}
          </CardCell>
        </CardCells>
      </Card>
    </div>
  );
});
