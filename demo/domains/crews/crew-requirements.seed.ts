import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { groupToMap } from '@lib/lists/group-by';
import { equipmentSeed } from '../equipment/equipment.seed';
import { KINDS_OF_WORK } from '../plans/kinds-of-work';
import { plansSeed } from '../plans/plans.seed';
import { laborersSeed } from './laborers.seed';

/** A labor classification, and the kind of machine that this person runs. */
type Position = readonly [labor: string, equipment?: string];

const PAVING_CREW: readonly Position[] = [
  ['Foreman'],
  ['Operator', 'Paver'],
  ['Roller Operator', 'Roller'],
  ['Laborer'],
  ['Flagger'],
];

const CREWS_BY_WORK: Record<string, readonly Position[]> = {
  [KINDS_OF_WORK.milling.name]: [['Foreman'], ['Operator', 'Milling Machine'], ['Flagger']],
  [KINDS_OF_WORK.stone.name]: [['Foreman'], ['Operator', 'Skid Steer'], ['Roller Operator', 'Roller']],
  [KINDS_OF_WORK.patching.name]: [['Foreman'], ['Operator', 'Skid Steer'], ['Laborer']],
};

/** The large company has only as many crews as the small one. */
const MAX_PLANS_WITH_CREWS = 300;

const STAFFED_STATUSES = new Set(['editing', 'submitted', 'approved', 'complete']);

/** Puts no person or machine on two plans of one day. So on a busy day, the last plans keep open positions. */
export const crewRequirementsSeed = seed(
  'crew-requirements',
  [plansSeed, laborersSeed, equipmentSeed],
  ({ db, calendar, scale }) => {
    const booked = new Set<string>();
    const laborers = groupToMap(db.all('laborers'), (row) => row.one('labor-classification')?.text('name'));
    const machines = groupToMap(db.all('equipments'), (row) =>
      row.one('equipment-classification')?.text('name'),
    );
    const named = (type: string, name: string) => db.all(type).find((row) => row.text('name') === name);

    function book(plan: Row, candidates: readonly Row[] = []): Row | undefined {
      if (plan.flag('is-template') || !STAFFED_STATUSES.has(plan.text('status'))) return undefined;

      const [day, customer] = [plan.text('start-on'), plan.one('customer')];
      const free = candidates.find(
        (row) => !booked.has(`${day}/${row.handle}`) && row.one('organization') === customer,
      );
      if (free) booked.add(`${day}/${free.handle}`);

      return free;
    }

    for (const plan of db
      .all('job-production-plans')
      .slice(0, scale === 'large' ? MAX_PLANS_WITH_CREWS : undefined)) {
      plan.set({
        'is-managing-crew-requirements': true,
        'is-notifying-crew': plan.text('status') === 'approved',
      });

      for (const [labor, machine] of CREWS_BY_WORK[plan.text('notes')] ?? PAVING_CREW) {
        const classification = named('labor-classifications', labor);
        const isLeftOpen = plan.text('status') === 'editing' && labor === 'Flagger';
        const laborer = isLeftOpen ? undefined : book(plan, laborers.get(labor));

        const requirement = db.add('labor-requirements', {
          'job-production-plan': plan,
          'resource-classification': classification,
          'is-validating-overlapping': true,
          resource: laborer,
          'craft-class': laborer?.one('craft-class'),
        });
        if (laborer && labor === 'Foreman') plan.one('zombie-job')?.set({ foreman: laborer.one('user') });

        if (
          laborer &&
          labor === 'Foreman' &&
          plan.text('start-on') === calendar.today &&
          plan.flag('is-notifying-crew')
        ) {
          db.add('crew-assignment-confirmations', {
            'assignment-confirmation-uuid': requirement.get('assignment-confirmation-uuid'),
            'confirmed-by': laborer.one('user'),
            'is-explicit': true,
            'created-at': calendar.at(-1, '17:30'),
          });
        }

        if (!machine) continue;

        const kind = named('equipment-classifications', machine);
        db.add('equipment-requirements', {
          'job-production-plan': plan,
          'resource-classification': kind,
          'is-validating-overlapping': true,
          resource: book(plan, machines.get(machine)),
          'labor-requirement': requirement,
        });
      }
    }
  },
);
