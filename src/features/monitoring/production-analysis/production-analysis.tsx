import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { PageRefresh } from '@data/polling/page-refresh';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import type { TimeRange } from '@features/driver-movement/tracks/track';
import { CycleTimeChart } from '@features/hauling/charts/cycle-time/cycle-time-chart';
import { CycleTimeSequenceChart } from '@features/hauling/charts/cycle-time/cycle-time-sequence-chart';
import { DerivedSegmentsChart } from '@features/hauling/charts/production/derived-segments-chart';
import { SiteMarker } from '@features/hauling/maps/site-marker';
import { hourlyRates } from '@lib/hauling/hourly-rates';
import { safeDivide } from '@lib/numbers/arithmetic';
import { formatCurrency, formatNumber } from '@lib/numbers/format-number';
import { medianWithZeros, sumBy, withoutOutliers } from '@lib/numbers/statistics';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { latLngOfSite, boundsOf } from '@platform/maps/geometry';
import { useFormatInPlace } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { FinancialRights } from '@session/rights/financial-rights';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { CardViewSwitch } from '@ui/cards/card-view-switch';
import { Switch } from '@ui/inputs/switch';
import { MapView } from '@ui/maps/map-view';
import { useNow } from '@ui/motion/use-now';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import {
  type AnalysedTruck,
  analyseDay,
  type DayAnalysis,
  goalLine,
  loadsOf,
  productionHours,
} from './day-analysis';
import { Playback } from './playback';
import { SegmentTimeline } from './segment-timeline';
import { TruckStackChart } from './truck-stack-chart';

type Plan = RecordOf<'job-production-plan'>;

const VIEWS = [
  { value: 'trucks', label: 'Trucks' },
  { value: 'production', label: 'Production' },
  { value: 'cycles', label: 'Cycle Times' },
  { value: 'traffic', label: 'Traffic' },
] as const;

interface Props {
  plan: Plan;
  day: DayAnalysis;
}

/** Shows how a plan's day went. It needs tickets. */
export const ProductionAnalysis = observer(function ProductionAnalysis({ plan }: { plan: Plan }) {
  const analysis = useComputedTask(plan.id, () => analyseDay(plan));
  useRefreshWhileShown(analysis);

  return (
    <Loaded from={analysis}>
      {(day) =>
        day.span ? (
          <Analysis plan={plan} day={day} span={day.span} />
        ) : (
          <>
            <EmptyState
              isCompact
              title="Nothing to analyse yet"
              description="The trucks' day is retraced from their tickets."
            />
            <ProductionChart plan={plan} day={day} />
          </>
        )
      }
    </Loaded>
  );
});

const Analysis = observer(function Analysis({
  plan,
  day,
  span,
}: Props & { span: NonNullable<DayAnalysis['span']> }) {
  const formatInPlace = useFormatInPlace();
  const [view, setView] = useState<(typeof VIEWS)[number]['value']>('trucks');
  const [pickedId, setPickedId] = useState<string | null>(null);
  // These are kept here, so that they outlast a look at another view.
  const [timelineRange, setTimelineRange] = useState<TimeRange>();
  const [hidesOutliers, setHidesOutliers] = useState(true);
  const picked = day.trucks.find(({ shift }) => shift.id === pickedId);
  const zone = zoneOf(plan);
  const worked = {
    startAt: day.tickets[0]?.transactionAt ?? span.start,
    endAt: span.productionEndAt,
  };

  return (
    <>
      <Hours {...{ plan, day, worked }} />
      <CardViewSwitch aria-label="Analysis" options={VIEWS} selected={view} onSelect={setView} />
      {view === 'trucks' && (
        <CardBody className="grid grid-cols-1 gap-4">
          {day.warnings.length > 0 && (
            <AlertBox title={countOf(day.warnings.length, 'warning')}>
              <ul>
                {day.warnings.map((warning) => (
                  <li key={warning}>{warning}</li>
                ))}
              </ul>
            </AlertBox>
          )}
          <TruckStackChart {...{ plan, day, span }} onPick={({ shift }) => setPickedId(shift.id)} />
          {picked && <PickedTruck truck={picked} />}
          <Playback {...{ day, span, picked }} formatTime={(at) => formatInPlace(at, 'h:mm A', zone)} />
          <Productivity plan={plan} day={day} />
        </CardBody>
      )}
      {view === 'production' && (
        <>
          <ProductionChart plan={plan} day={day} />
          <CardBody>
            <SegmentTimeline
              plan={plan}
              day={day}
              span={{ startAt: span.start, endAt: span.endWithPadding }}
              selected={timelineRange}
              onSelect={setTimelineRange}
            />
          </CardBody>
        </>
      )}
      {view === 'cycles' && <CycleTimes {...{ plan, day, hidesOutliers, setHidesOutliers }} />}
      {view === 'traffic' && <SitesTraffic plan={plan} />}
    </>
  );
});

const Hours = observer(function Hours({ plan, day, worked }: Props & { worked: TimeRange }) {
  const pageRefresh = useService(PageRefresh);
  const [includesImpact, setIncludesImpact] = useState(true);
  const hours = productionHours(worked, day.incidents);
  const resolved = includesImpact ? hours.productionHours : hours.nonImpactedProductionHours;
  // The plan's tons also include tickets without a shift. `day` lacks these, because no truck belongs to them.
  const tons = plan.tons ?? 0;

  return (
    <>
      <CardCells>
        <CardCell label="Production Hours" hint="first to last load">
          {formatNumber(resolved, { precision: 1 })}
        </CardCell>
        <CardCell label="Production Rate" hint="tons per hour">
          {resolved > 0 && formatNumber(safeDivide(tons, resolved), { precision: 0 })}
        </CardCell>
        <CardCell label="Tons">{formatNumber(tons, { precision: 0 })}</CardCell>
      </CardCells>
      <CardBody className="flex flex-wrap items-center justify-between gap-3">
        <Switch
          label="Include the time that incidents cost"
          value={includesImpact}
          onChange={setIncludesImpact}
        />
        <Btn size="sm" onClick={() => pageRefresh.trigger()}>
          Refresh
        </Btn>
      </CardBody>
    </>
  );
});

const PickedTruck = observer(function PickedTruck({ truck }: { truck: AnalysedTruck }) {
  const wait = truck.stateLog.filter(({ name }) => name.startsWith('wait'));

  return (
    <p aria-live="polite">
      <b>{truck.label}</b> · {countOf(truck.ticketCount, 'load')} ·{' '}
      {formatNumber(sumBy(wait, 'duration'), { precision: 0 })} min of waiting in{' '}
      {formatNumber(sumBy(truck.stateLog, 'duration'), { precision: 0 })}
    </p>
  );
});

const Productivity = observer(function Productivity({ plan, day }: Props) {
  const { canUserViewCustomerFinancials: seesCosts } = useService(FinancialRights);

  return (
    <DataTable
      aria-label="Truck time"
      rows={plan.calculateTruckProductivitySummary(day.trucks)}
      rowKey={({ key }) => key}
      columns={[
        { header: 'Truck Time', value: ({ label }) => label },
        { header: 'Hours', type: 'number', value: ({ minutes }) => minutes / 60, format: { precision: 1 } },
        {
          header: 'Cost',
          type: 'number',
          hidden: !seesCosts,
          value: ({ cost }) => cost,
          cell: ({ cost }) => formatCurrency(cost),
        },
      ]}
    />
  );
});

/** Draws the produced tons beside the planned ones. Before the first ticket, it draws only the planned tons. */
const ProductionChart = observer(function ProductionChart({ plan, day }: Props) {
  const now = useNow();
  const stretches = plan.isStartKnown ? plan.rundownSegments.stretches : [];
  const loads = loadsOf(plan);
  const firstTicketAt = loads[0]?.transactionAt;
  const startAt = firstTicketAt ?? stretches[0]?.startTime;
  if (!startAt) return null;

  let total = 0;
  const producedTons = loads.map(({ transactionAt: x, tons }) => ({ x, y: (total += tons) }));

  return (
    <CardBody>
      <DerivedSegmentsChart
        producedTons={producedTons}
        segmentData={stretches.map(({ segment, startTime: start, endTime: end, postTotalTonnage: y }) => ({
          x: end,
          y,
          start,
          end,
          datum: segment,
        }))}
        goalData={firstTicketAt ? goalLine(plan, firstTicketAt) : []}
        goalQuantity={plan.resolvedGoalQuantity}
        productionRateData={hourlyRates(loads)}
        incidents={day.incidents}
        now={now}
        span={{ startAt }}
        timeZoneId={zoneOf(plan)}
      />
    </CardBody>
  );
});

const CycleTimes = observer(function CycleTimes({
  plan,
  day,
  hidesOutliers,
  setHidesOutliers,
}: Props & { hidesOutliers: boolean; setHidesOutliers: (isHiding: boolean) => void }) {
  const navigate = useNavigate();
  const usual = new Set(withoutOutliers(day.cycles.map(({ y }) => y)));
  const cycles = hidesOutliers ? day.cycles.filter(({ y }) => usual.has(y)) : day.cycles;
  const hours = cycles.map(({ y }) => y / 60);

  return (
    <CardBody className="grid grid-cols-1 gap-4">
      <Switch label="Leave out outliers" value={hidesOutliers} onChange={setHidesOutliers} />
      <CycleTimeChart
        cycleTimesByTime={cycles}
        incidents={day.incidents}
        timeZoneId={zoneOf(plan)}
        onClickIncident={({ id }) =>
          navigate('~job-production-plans.show.incidents.show', { params: { incident_id: id } })
        }
      />
      <CycleTimeSequenceChart cycleTimes={hours} medianCycleTime={medianWithZeros(hours)} />
    </CardBody>
  );
});

/** Shows the current traffic between the sites on a map. */
const SitesTraffic = observer(function SitesTraffic({ plan }: { plan: Plan }) {
  const sites = compact([plan.jobSite, ...plan.materialSites]);

  return (
    <MapView
      label="Traffic between the sites"
      showsTraffic
      bounds={boundsOf(compact(sites.map(latLngOfSite)), 0.005)}
      className="h-96"
    >
      {sites.map((site) => (
        <SiteMarker
          key={`${site.modelName} ${site.id}`}
          site={site}
          icon={site === plan.jobSite ? 'job-site' : 'material-site'}
        />
      ))}
    </MapView>
  );
});
