/*
 * Builds a scenario from a generator row and has it solved. After a delay, `generate` copies in
 * the lineups of the generator's date and window and the broker's truckers, and then hands a new
 * solution row to `solve`. A solution that a client creates for an existing scenario takes the
 * same delay and the same solver.
 */
import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { dayPartOf } from '@lib/dates/day-parts';
import { solve } from './solver';

const SOLVE_MS = 2000;
/**
 * The solver compares with a strict less-than, so a trucker still gets a twelfth shift but no
 * thirteenth.
 */
const MOST_SHIFTS = 12;

function lineupsOf(generator: Row): Row[] {
  const { calendar } = generator.db;
  // `many` on the single customer gives a list too, so both cases continue in the same way.
  const customers = generator.one('customer')
    ? generator.many('customer')
    : generator.many('broker.customers');

  // The day and the window are both judged by the lineup's earliest start in the calendar's zone.
  // Its latest start plays no part.
  return customers
    .flatMap((customer) => generator.db.where('lineups', { customer }))
    .filter((lineup) => calendar.dayOf(lineup.text('start-at-min')) === generator.text('date'))
    .filter((lineup) => dayPartOf(lineup.text('start-at-min'), calendar.zone) === generator.text('window'));
}

function generate(generator: Row): void {
  const { db } = generator;
  const scenario = db.add('lineup-scenarios', {
    generator,
    broker: generator.one('broker'),
    customer: generator.one('customer'),
    date: generator.get('date'),
    window: generator.get('window'),
  });

  for (const lineup of lineupsOf(generator))
    db.add('lineup-scenario-lineups', { 'lineup-scenario': scenario, lineup });

  for (const trucker of db.where('truckers', { broker: generator.one('broker') })) {
    db.add('lineup-scenario-truckers', {
      'lineup-scenario': scenario,
      trucker,
      'maximum-assignment-count': MOST_SHIFTS,
    });
  }

  if (!generator.flag('skip-create-lineup-scenario-solution'))
    solve(db.add('lineup-scenario-solutions', { 'lineup-scenario': scenario }));

  // Set last: `solve` has already returned by now, so a completed generator has its solution
  // unless it asked for none.
  generator.set({ 'completed-at': db.calendar.now });
}

export const scenarioGenerators = resource('lineup-scenario-generators', {
  required: ['broker', 'date', 'window'],
  dependents: ['lineup-scenarios'],
  onCreate(generator, { later }) {
    // The row is looked up again because it may have been removed during the delay. In that case
    // nothing is generated.
    later(
      SOLVE_MS,
      () => generator.db.find('lineup-scenario-generators', generator.id) && generate(generator),
    );
  },
});

export const scenarios = resource('lineup-scenarios', {
  dependents: ['lineup-scenario-lineups', 'lineup-scenario-truckers', 'lineup-scenario-solutions'],
});

export const scenarioSolutions = resource('lineup-scenario-solutions', {
  required: ['lineup-scenario'],
  onCreate(solution, { later }) {
    later(SOLVE_MS, () => solution.db.find('lineup-scenario-solutions', solution.id) && solve(solution));
  },
});
