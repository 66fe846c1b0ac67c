import { addMinutes } from '@lib/dates/instant';
import { screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { CHICAGO } from '@testing/zones';
import { describe, expect, test, vi } from 'vitest';
import { incidentLabelLines } from './chart-incident';
import { CycleTimeChart } from './cycle-time/cycle-time-chart';
import { CycleTimeSequenceChart } from './cycle-time/cycle-time-sequence-chart';
import { barEnd, timeGrid } from './cycle-time/cycle-times';
import { jobSymbols } from './job-symbols';
import { MaterialSiteProductionChart } from './production/material-site-production-chart';
import { type Production, readingsAt } from './production/production-readings';
import { productionTotals, siteSeries } from './production/site-series';

const timeZoneId = CHICAGO;

/** Minutes after 10:00 in that zone. */
const at = (minutes: number) => addMinutes('2026-06-09T15:00:00Z', minutes);

const INCIDENT = {
  id: '1',
  modelName: 'production-incident',
  kind: 'trucking',
  startAt: at(0),
  netImpactMinutes: 30,
};

describe('cycle times', () => {
  test.each([
    [45, 45],
    [50, 60],
    [500, 120],
  ])('the bar of an incident of %i minutes spans %i', (minutes, spanned) => {
    expect(barEnd(at(0), minutes, timeGrid([at(3), at(110)]))).toEqual(at(spanned));
  });

  test('an incident without an end ends after its impact', () => {
    expect(incidentLabelLines(INCIDENT, timeZoneId)).toEqual([
      'Incident',
      'trucking',
      '30 mins',
      'End: 10:30',
    ]);
    expect(incidentLabelLines({ ...INCIDENT, netImpactMinutes: null }, timeZoneId).at(-1)).toBe('Ongoing');
  });

  test('points are read by keyboard, and incidents open and hide', async () => {
    const onClickIncident = vi.fn<(incident: object) => void>();
    const cycles = [12.34, 44.6, 50].map((y, index) => ({
      x: at(index * 40),
      y,
      trailer: '7',
      driverName: 'Ann',
    }));
    const { user } = renderKit(
      <CycleTimeChart
        cycleTimesByTime={cycles}
        incidents={[INCIDENT]}
        {...{ timeZoneId, onClickIncident }}
      />,
    );

    await user.keyboard('{Tab}{ArrowRight}');
    expect(screen.getByRole('tooltip')).toHaveTextContent('START: Cycle Time: 12.3 mins');
    await user.keyboard('{ArrowRight}');
    expect(screen.getByRole('slider')).toHaveAttribute(
      'aria-valuetext',
      '10:40 AM CDT, Trailer #7, Driver: Ann, Cycle Time: 45 minutes',
    );

    await user.click(screen.getByRole('button', { name: /^Incident, trucking/ }));
    expect(onClickIncident).toHaveBeenCalledWith(INCIDENT);

    await user.click(screen.getByRole('button', { name: 'Incidents' }));
    expect(screen.queryByRole('button', { name: /trucking/ })).toBeNull();
  });

  test('a sequence is plotted in minutes', async () => {
    const { user } = renderKit(<CycleTimeSequenceChart cycleTimes={[1, 0.75]} medianCycleTime={0.875} />);

    await user.keyboard('{Tab}{End}');

    expect(screen.getByRole('tooltip')).toHaveTextContent('#2Cycle Time:45 minutesMedian:53 minutes');
  });
});

describe("a site's production", () => {
  const rawData = { ticket_job_number: '4512' };
  const materialType = { category: 'Aggregate' };
  const tickets = [
    { transactionAt: at(0), cumTons: 20, rawData, materialType },
    { transactionAt: at(5), cumTons: 25, rawData, jobProductionPlan: { id: '9', jobNumber: 'J1' } },
    { transactionAt: at(9), cumTons: 41, rawData, materialType },
  ];

  test('tickets share a line by category and plan, or by job number', () => {
    const series = siteSeries(tickets);

    expect(series.map(({ key, points }) => [key, points.length])).toEqual([
      ['Aggregate_4512_', 2],
      ['Unknown_J1_9', 1],
    ]);
    expect(productionTotals(series)).toEqual({ onPlan: 25, offPlan: 41 });
  });

  test('plans of one category have colours of their own', () => {
    const ofPlan = (id: string) => ({
      transactionAt: at(0),
      cumTons: 20,
      materialType,
      jobProductionPlan: { id },
    });
    const colors = siteSeries(['1', '2', '3'].map(ofPlan)).map(({ color }) => color);

    expect(new Set(colors).size).toBe(3);
  });

  test('the legend selects a plan, and a second pick clears it', async () => {
    const onSelectPlan = vi.fn<(id?: string) => void>();
    const { user } = renderKit(
      <MaterialSiteProductionChart
        allTransactions={tickets}
        span={{ startAt: at(0), endAt: at(60) }}
        productionRateData={[]}
        productionIncidents={[INCIDENT]}
        {...{ timeZoneId, onSelectPlan }}
      />,
    );

    await user.dblClick(screen.getByRole('button', { name: /J1/ }));

    expect(onSelectPlan.mock.calls).toEqual([['9'], [undefined]]);
    expect(screen.getByLabelText('Incident Details')).toHaveAttribute('width', '10');
  });

  test("leaves out a night job's incidents of the day before", () => {
    renderKit(
      <MaterialSiteProductionChart
        allTransactions={tickets}
        span={{ startAt: at(0), endAt: at(60) }}
        productionRateData={[]}
        productionIncidents={[{ ...INCIDENT, startAt: at(-180) }]}
        timeZoneId={timeZoneId}
      />,
    );

    expect(screen.getByLabelText('Production over the day')).toBeVisible();
    expect(screen.queryByLabelText('Incident Details')).toBeNull();
  });
});

describe("a plan's readings", () => {
  const production: Production = {
    producedTons: [
      { x: at(0), y: 20 },
      { x: at(120), y: 950 },
    ],
    segmentData: [
      {
        x: at(200),
        y: 1500,
        start: at(0),
        end: at(200),
        datum: { description: 'Mainline', isProductive: true },
      },
    ],
    goalData: [
      { x: at(0), y: 20 },
      { x: at(120), y: 1000 },
    ],
    productionRateData: [{ x: at(120), y: 550, hourBeforeProduction: 400 }],
    incidents: [INCIDENT, { id: '2', startAt: at(50), endAt: at(60) }],
    span: { startAt: at(0) },
    timeZoneId,
  };

  const read = (minutes: number, changes: Partial<Production> = {}) =>
    Object.fromEntries(
      readingsAt({ ...production, ...changes }, at(minutes)).map(({ label, value }) => [label, value]),
    );

  test('they set the nearest ticket against the plan', () => {
    expect(read(100)).toEqual({
      'Transaction At': '12:00',
      'Cumulative Rate': '475 tons per hour',
      'Produced Tons': '950 tons',
      'Produced Tons(1 hour back)': '400 tons',
      'Instantaneous Rate': '550 tons',
      'Planned Tons (from 1st transaction time)': '1,000 tons',
      'Performance vs. Plan #': '-50',
      'Performance vs. Plan %': '-5%',
      'Active Incident': 'None',
      'Active Segment': 'Mainline: Productive',
    });
    expect(read(10)['Active Incident']).toBe('trucking - 30 minutes impact');
  });

  test('the tons so far are compared with the plan at the pointer, but not with the plan for a later hour than now', () => {
    const goalData = [...production.goalData, { x: at(150), y: 1250 }, { x: at(200), y: 1500 }];
    const performance = (minutes: number) =>
      read(minutes, { goalData, now: at(150) })['Performance vs. Plan %'];

    expect([120, 145, 190].map(performance)).toEqual(['-5%', '-24%', '-24%']);
  });

  test('an incident that still goes on is active until now', () => {
    const incidents = [{ id: '3', kind: 'plant', startAt: at(100) }];

    expect(read(110, { incidents, now: at(120) })['Active Incident']).toBe('plant');
    expect(read(130, { incidents, now: at(120) })['Active Incident']).toBe('None');
  });

  test('halfway goes to the earlier ticket, where no time has passed', () => {
    expect(read(60)).toMatchObject({
      'Transaction At': '10:00',
      'Cumulative Rate': '-',
      'Instantaneous Rate': '-',
      'Performance vs. Plan %': '+0%',
      'Active Incident': 'Still researching...',
    });
  });

  test('without tickets they follow the segments', () => {
    expect(Object.values(read(100, { producedTons: [] }))).toEqual([
      '13:20',
      '1,500 tons',
      'None',
      'Mainline: Productive',
    ]);
  });
});

test('the eighth job takes the first shape again, with the next letter', () => {
  const jobs = ['8', '7', '6', '5', '4', '3', '2', '1'];
  const [first, eighth] = [{ jobNumber: '1' }, { jobNumber: '8', plannedTons: 150 }];

  const { pathOf, letterOf } = jobSymbols(jobs);

  expect(pathOf(eighth)).toBe(pathOf(first));
  expect(pathOf({ jobNumber: '2' })).not.toBe(pathOf(first));
  expect([letterOf(first), letterOf(eighth)]).toEqual(['A', 'B']);
  expect(jobSymbols(jobs.slice(1)).letterOf(first)).toBeUndefined();
});
