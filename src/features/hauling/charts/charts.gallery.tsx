import { addMinutes } from '@lib/dates/instant';
import { PLATFORM_ZONE } from '@lib/dates/zone';
import type { Zone } from '@lib/dates/zone';
import { Specimen } from '@ui/gallery/specimen';
import { scaleLinear } from 'd3-scale';
import { CycleTimeChart } from './cycle-time/cycle-time-chart';
import { CycleTimeSequenceChart } from './cycle-time/cycle-time-sequence-chart';
import { jobSymbols } from './job-symbols';
import { DerivedSegmentsChart } from './production/derived-segments-chart';
import { MaterialSiteProductionChart } from './production/material-site-production-chart';

const timeZoneId: Zone = PLATFORM_ZONE;
const at = (minutes: number) => addMinutes('2026-06-09T11:00:00Z', minutes);

const INCIDENTS = [
  { id: '1', kind: 'trucking', startAt: at(135), netImpactMinutes: 25, durationMinutes: 25 },
  { id: '2', kind: 'equipment', startAt: at(290), netImpactMinutes: 45, durationMinutes: 45 },
].map((incident) => ({ ...incident, modelName: 'production-incident' }));

/** A load of 22 tons about every 11 minutes, held up by each incident. */
const LOADS = Array.from({ length: 36 }, (_, load) => ({
  x: at(12 + load * 11 + (load > 11 ? 25 : 0) + (load > 23 ? 45 : 0)),
  y: (load + 1) * 22,
}));

const RATES = LOADS.map(({ x, y }) => {
  const hourBeforeProduction = LOADS.findLast((load) => load.x <= addMinutes(x, -60))?.y ?? 0;
  return { x, y: y - hourBeforeProduction, hourBeforeProduction };
});

const SEGMENTS = [
  { start: at(0), end: at(240), y: 520, datum: { description: 'Eastbound lane', isProductive: true } },
  { start: at(240), end: at(285), y: 520, datum: { description: 'Move paver', isProductive: false } },
  { start: at(285), end: at(540), y: 1040, datum: { description: 'Westbound lane', isProductive: true } },
].map((segment) => ({ ...segment, x: segment.end }));

const plannedTons = scaleLinear([0, 240, 285, 540], [0, 520, 520, 1040]);
const GOAL = Array.from({ length: 37 }, (_, step) => ({ x: at(12 + step * 15), y: plannedTons(step * 15) }));

const CYCLES = LOADS.map(({ x }, load) => ({
  x,
  y: 46 + ((load * 7) % 11) + (load % 12 < 2 ? load : 0),
  trailer: `${210 + (load % 5)}`,
  driverName: 'Luis Ortega',
}));

const SITE_TICKETS = [
  { category: 'Asphalt Mixture', every: 1, plan: { id: '1', jobNumber: '24-1180' }, buyer: 'Halvorsen' },
  { category: 'Aggregate', every: 2, plan: { id: '2', jobNumber: '24-1204' }, buyer: 'Tri-County' },
  { category: 'Millings', every: 5, plan: null, buyer: 'Cash sale' },
].flatMap(({ category, every, plan, buyer }) =>
  LOADS.filter((_, load) => load % every === 0).map(({ x }, load) => ({
    transactionAt: x,
    cumTons: (load + 1) * 22,
    jobProductionPlan: plan,
    materialType: { category },
    rawData: { ticket_job_number: '4512', buyer_name: buyer },
  })),
);

const JOB_NUMBERS = Array.from({ length: 9 }, (_, job) => `24-110${job}`);
const SYMBOLS = jobSymbols(JOB_NUMBERS);

export function Charts() {
  const plan = { timeZoneId, span: { startAt: at(0) }, segmentData: SEGMENTS, goalQuantity: 1040 };

  return (
    <>
      <Specimen title="Production against the plan" layout="stack">
        <DerivedSegmentsChart
          {...plan}
          producedTons={LOADS}
          goalData={GOAL}
          productionRateData={RATES}
          incidents={INCIDENTS}
        />
      </Specimen>

      <Specimen title="Before the first ticket" layout="stack">
        <DerivedSegmentsChart
          {...plan}
          producedTons={[]}
          goalData={[]}
          productionRateData={[]}
          incidents={[]}
        />
      </Specimen>

      <Specimen title="A material site's day" layout="stack">
        <MaterialSiteProductionChart
          allTransactions={SITE_TICKETS}
          span={{ startAt: at(0), endAt: at(510) }}
          productionRateData={RATES.map(({ x, y }) => ({ x, rate: y * 1.7 }))}
          productionIncidents={INCIDENTS}
          timeZoneId={timeZoneId}
        />
      </Specimen>

      <Specimen title="Cycle times over the day" layout="stack">
        <CycleTimeChart cycleTimesByTime={CYCLES} incidents={INCIDENTS} timeZoneId={timeZoneId} />
      </Specimen>

      <Specimen title="Cycle times in order" layout="stack">
        <CycleTimeSequenceChart
          cycleTimes={CYCLES.slice(0, 16).map(({ y }) => y / 60)}
          medianCycleTime={0.86}
        />
      </Specimen>

      <Specimen title="Job symbols">
        {JOB_NUMBERS.map((jobNumber) => (
          <svg
            key={jobNumber}
            aria-hidden
            viewBox="-12 -12 36 24"
            className="h-6 fill-accent-ink text-[10px]"
          >
            <path d={SYMBOLS.pathOf({ jobNumber, plannedTons: 3000 })} />
            <text x={12}>{SYMBOLS.letterOf({ jobNumber })}</text>
          </svg>
        ))}
      </Specimen>
    </>
  );
}
