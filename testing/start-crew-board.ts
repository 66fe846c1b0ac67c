import { Router } from '@core/router/router';
import { Store } from '@data/store/store';
import type { Row, Values } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import { CrewBoard } from '@features/crews/board/board';
import { CrewBoardScreen } from '@features/crews/board/crew-board-screen';
import { CREW_PLAN } from '@features/crews/crew-plans/crew-plan-filters';
import { CUSTOMER } from '@session/navigation/perspectives';
import { waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { assert, expect } from 'vitest';

export const [THURSDAY, FRIDAY, NEXT_THURSDAY] = ['2031-06-05', '2031-06-06', '2031-06-12'];

/** A board over eight empty days, with a plan on the Thursday that Ann leads, and with Bob, who is free. */
export async function startCrewBoard(values: Values = {}) {
  const { app, demo, clock } = await startApp({ at: '/browse/branches/1/customers/1/job-sites' });
  const { db } = demo;
  const foreman = db.where('labor-classifications', { name: 'Foreman' })[0];

  const hire = (nickname: string) => {
    const user = db.add('users', { name: nickname });
    return db.add('laborers', {
      user,
      organization: 'Customer|1',
      nickname,
      'labor-classification': foreman,
    });
  };
  const planOn = (day: string, own: Values = {}) =>
    addPlan(db.get('job-sites', 1), {
      'start-on': day,
      'start-time': '07:00',
      'is-managing-crew-requirements': true,
      status: 'editing',
      ...own,
    });
  const place = (plan: Row, resource: Row | null, own: Values = {}) =>
    db.add('labor-requirements', {
      'job-production-plan': plan,
      'resource-classification': foreman,
      'is-validating-overlapping': true,
      resource,
      ...own,
    });

  const [ann, bob] = [hire('Ann'), hire('Bob')];
  const planRow = planOn(THURSDAY, { 'job-name': 'Elm Court', ...values });
  const requirement = place(planRow, ann);

  const screen = app.use(Router).screenFor(`${CUSTOMER}.board`, CrewBoardScreen);
  screen.changeParam('startOn', THURSDAY);
  screen.changeParam('endOn', NEXT_THURSDAY);

  const board = new CrewBoard(app, { screen, customerId: '1' });
  const start = async () => {
    board.setUp();
    await board.plans.fetchPlansTask.wait();
    await board.rows.fetchCrewsTask.wait();
    await waitFor(() => expect(board.requirements.fetchAssignedRequirementsTask.isRunning).toBe(false));
  };

  const rowOf = (laborer: Row) => {
    const row = board.rows.crews.find(({ id }) => id === laborer.id);
    assert(row);
    return row;
  };
  const planOf = (row: Row) => {
    const plan = app.use(Store).peek(CREW_PLAN, row.id);
    assert(plan);
    return plan;
  };

  return {
    app,
    demo,
    clock,
    db,
    board,
    start,
    hire,
    ann,
    bob,
    planRow,
    requirement,
    planOn,
    place,
    rowOf,
    planOf,
    object: () => board.objects.of(planOf(planRow)),
    /** Returns the labels of the plans in a laborer's cell. */
    cell: (laborer: Row, day: string) => board.cells.plansIn(rowOf(laborer), day).map(({ label }) => label),
    messages: () => flashTexts(app),
  };
}
