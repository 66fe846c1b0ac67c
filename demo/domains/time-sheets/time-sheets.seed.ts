import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { uniq } from '@lib/lists/uniq';
import { crewRequirementsSeed } from '../crews/crew-requirements.seed';
import { driverDaysSeed } from '../driver-days/driver-days.seed';
import { membersOf } from '../people/members';
import { lineItemClassificationsSeed } from '../reference-data/reference-data.seed';
import { timeCardsSeed } from '../time-cards/time-cards.seed';
import { deriveTimes } from './time-sheets';

const STATUSES = ['editing', 'submitted', 'approved', 'rejected', 'submitted', 'approved'];
const SHEETS_OF_A_KIND = 18;

/** The latest finished days of drivers, laborers and machines have sheets, in every status. */
export const timeSheetsSeed = seed(
  'time-sheets',
  [crewRequirementsSeed, driverDaysSeed, timeCardsSeed, lineItemClassificationsSeed],
  ({ db, calendar }) => {
    const classification = (name: string) => db.where('time-sheet-line-item-classifications', { name })[0];
    const midnight = calendar.at(0);

    function addSheet(
      subject: Row,
      index: number,
      [startAt, endAt]: readonly string[],
      worker: Row | undefined,
      costCode?: Row,
    ) {
      const status = STATUSES[index % STATUSES.length];
      const sheet = db.add('time-sheets', { subject, status });
      const items = [
        {
          'start-at': calendar.minutesAfter(-30, startAt),
          'end-at': startAt,
          'time-sheet-line-item-classification': classification('Travel'),
        },
        {
          'start-at': startAt,
          'end-at': endAt,
          'break-minutes': 30,
          'equipment-requirement': subject.is('labor-requirements')
            ? subject.many('equipment-requirements')[0]
            : undefined,
        },
      ].map((values) =>
        db.add('time-sheet-line-items', { 'time-sheet': sheet, 'cost-code': costCode, ...values }),
      );

      deriveTimes(sheet, items);
      if (costCode)
        db.add('time-sheet-cost-code-allocations', {
          'time-sheet': sheet,
          details: [{ cost_code_id: Number(costCode.id), percentage: 1 }],
        });
      if (status === 'editing') return;

      db.add('time-sheet-status-changes', {
        'time-sheet': sheet,
        status: 'submitted',
        'changed-by': worker,
        'changed-at': calendar.minutesAfter(10, endAt),
      });

      if (status !== 'submitted') {
        db.add('time-sheet-status-changes', {
          'time-sheet': sheet,
          status,
          comment: status === 'rejected' ? 'The lunch break was longer than this.' : null,
          'changed-by': membersOf(db.get('brokers', 1))[0],
          'changed-at': calendar.minutesAfter(55, endAt),
        });
      }
    }

    const worked = db
      .where('job-production-plans', { status: 'complete' })
      .slice(-SHEETS_OF_A_KIND)
      .flatMap((plan) => plan.many('labor-requirements'))
      .filter(
        (requirement) => requirement.one('resource') && requirement.text('end-at-effective') < midnight,
      );

    for (const [index, requirement] of worked.slice(-SHEETS_OF_A_KIND).entries()) {
      const times = [requirement.text('start-at-effective'), requirement.text('end-at-effective')];

      addSheet(
        requirement,
        index,
        times,
        requirement.one('resource.user'),
        requirement.many('job-production-plan.job-production-plan-cost-codes.cost-code')[0],
      );
    }

    const absent = worked.at(-SHEETS_OF_A_KIND - 1);
    db.add('time-sheet-no-shows', {
      'time-sheet': db.add('time-sheets', { subject: absent, status: 'submitted' }),
      'no-show-reason': 'Called in sick after the crew had left.',
      'changed-by': absent?.one('job-production-plan.planner'),
    });

    const days = uniq(
      db
        .all('time-cards')
        .slice(-SHEETS_OF_A_KIND)
        .flatMap((card) => card.many('tender-job-schedule-shift.trucker-shift-set')),
    );

    for (const [index, day] of days.entries()) {
      const ends = day.many('tender-job-schedule-shifts').map((shift) => shift.text('end-at'));

      addSheet(day, index, [day.text('earliest-start-at'), ...ends.toSorted().slice(-1)], day.one('driver'));
    }

    const machines = uniq(worked.flatMap((laborer) => laborer.many('job-production-plan')))
      .flatMap((plan) => plan.many('equipment-requirements'))
      .filter((machine) => machine.one('resource') && machine.text('end-at-effective') < midnight);

    for (const [index, machine] of machines.slice(-SHEETS_OF_A_KIND / 3).entries()) {
      const times = [machine.text('start-at-effective'), machine.text('end-at-effective')];

      addSheet(machine, index, times, machine.one('job-production-plan.planner'));
    }
  },
);
