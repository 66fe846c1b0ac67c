/*
 * Carries out bulk edits on the production plans of one customer, and adds lists of ids and names
 * to customers and brokers. Creating a change set checks the day offset, notes who asked and hands
 * the work to `later`. `process` then picks the plans in scope, builds a `PlanEdit` for each, and
 * applies them only if saving was requested and no plan has an error. The result of each plan is
 * stored on the change set itself, after a dry run too.
 */
import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { costCodeLabel } from '@records/cost-codes/cost-code-label';
import { membersOf } from '../people/members';
import { NEW_STATUSES, PlanEdit } from './plan-edit';

const PROCESSING_MS = 600;
const LONGEST_MOVE_DAYS = 3650;
const MATERIAL_TYPES = 'job-production-plan-material-types.material-type';

const idsAt = (path: string) => (plan: Row) => plan.many(path).map(({ id }) => id);

/** Returns the values that a plan adds to each list of the change set's scope. */
const SCOPES: Record<string, (plan: Row) => string[]> = {
  'scope-project-ids': idsAt('project'),
  'scope-planner-ids': idsAt('planner'),
  'scope-material-site-ids': idsAt('job-production-plan-material-sites.material-site'),
  'scope-material-type-ids': idsAt(MATERIAL_TYPES),
  'scope-statuses': (plan) => [plan.text('status')],
  'scope-ultimate-material-types': (plan) =>
    plan.many(MATERIAL_TYPES).map((type) => type.text('base-qualified-name')),
};

function isInScope(change: Row, plan: Row): boolean {
  const [day, first, last] = [
    plan.text('start-on'),
    change.text('scope-start-on-min'),
    change.text('scope-start-on-max'),
  ];
  // Days are compared as text. An unset minimum excludes nothing, because no text sorts before an
  // empty one. An unset maximum needs the check on `last`, because any day sorts after it.
  if (plan.flag('is-template') || day < first || (last && day > last)) return false;

  return Object.entries(SCOPES).every(([key, valuesOf]) => {
    const wanted = change.get(key) as readonly string[];
    // An empty list sets no limit. Otherwise one shared value is enough: a plan with sites 4 and 7
    // matches a list of 7 and 9.
    return wanted.length === 0 || valuesOf(plan).some((value) => wanted.includes(value));
  });
}

/** Changes all of the plans, or none if one of them has an error. */
function process(change: Row): void {
  const edits = change.db
    .where('job-production-plans', { customer: change.one('customer') })
    .filter((plan) => isInScope(change, plan))
    .map((plan) => new PlanEdit(change, plan));

  // Building the edits has written nothing, so the errors of all plans are known before the first
  // `apply`.
  if (change.flag('should-persist') && edits.every(({ errors }) => errors.length === 0))
    for (const edit of edits) edit.apply();

  change.set({
    'processed-at': change.db.calendar.now,
    results: edits.map(({ plan, changes, errors }) => ({
      job_production_plan_id: Number(plan.id),
      is_valid: errors.length === 0,
      changes: changes.length > 0 ? changes : ['Nothing to change'],
      errors,
    })),
  });
}

export const changeSets = resource('job-production-plan-change-sets', {
  required: ['customer'],
  topMeta: () => ({ 'new-statuses': NEW_STATUSES }),
  validate(change) {
    // The limit holds in both directions: 3650 and -3650 pass, 3651 and -3651 are refused.
    if (Math.abs(change.number('change-new-days-offset')) > LONGEST_MOVE_DAYS)
      throw invalid({ 'change-new-days-offset': 'must be within ten years' });
  },
  onCreate(change, { later, user }) {
    // `process` gets only the change, so the user is kept on it for the status history that
    // `PlanEdit` writes.
    change.set({ '_asked-by': user.id });
    later(PROCESSING_MS, () => process(change));
  },
});

const named = (rows: Row[], key = 'name') => rows.map((row) => ({ id: row.id, name: row.text(key) }));

export const choicesOfCustomers = resource('customers', {
  meta: {
    planner_options: (customer) => {
      const people = [customer, ...customer.many('broker')].flatMap((organization) =>
        membersOf(organization),
      );

      // The set compares row objects, so somebody who belongs to both the customer and its broker
      // is listed once.
      return named([...new Set(people)]);
    },
    material_site_options: (customer) =>
      named(
        customer.db
          .all('material-sites')
          .filter((site) => site.one('material-supplier.broker') === customer.one('broker')),
      ),
    cost_code_options: (customer) =>
      customer
        .many('cost-codes')
        .filter((code) => code.flag('is-active'))
        .map((code) => ({ id: code.id, name: costCodeLabel(code.text('code'), code.text('description')) })),
  },
});

export const choicesOfBranches = resource('brokers', {
  meta: {
    material_type_options: (broker) =>
      named(
        broker.db.all('material-types').filter((type) => type.one('material-supplier.broker') === broker),
        'display-name',
      ),
  },
});
