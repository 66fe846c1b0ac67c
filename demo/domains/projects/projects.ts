import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { roundTo } from '@lib/numbers/arithmetic';
import { membersOf } from '../people/members';
import { actualAmounts } from './actuals';
import { sequenceIndexOf } from './estimates';

export const projects = resource('projects', {
  required: ['name'],
  onCreate(project) {
    const [bid, forecast, possible] = ['Bid', 'Forecast', 'Best Case'].map((name) =>
      project.db.add('project-estimate-sets', { project, name }),
    );

    for (const set of [forecast, possible]) set?.set({ 'backup-estimate-set': bid });
    project.set({
      'bid-estimate-set': bid,
      'actual-estimate-set': forecast,
      'possible-estimate-set': possible,
    });
  },
  onDelete(project) {
    if (project.many('job-production-plans').length > 0)
      throw invalid('A project with plans cannot be deleted.');
  },
  computed: {
    'is-active': (project) => !project.flag('is-inactive-explicit'),
    'is-prevailing-wage': (project) =>
      project.get('is-prevailing-wage-explicit') ??
      project.one('developer')?.flag('is-prevailing-wage-explicit') ??
      false,
    customers: (project) => project.many('project-customers.customer'),
    'cost-codes': (project) => project.many('project-cost-codes.cost-code'),
  },
  meta: {
    ...actualAmounts('project-phases', 'project-phase-revenue-items'),
    is_time_card_payroll_certification_required: (project) =>
      project.flag('is-time-card-payroll-certification-required-explicit'),
  },
});

/** Gives a plan the wages of its project. Users can then change them in the plan's form. */
function takeWages(plan: Row): void {
  const project = plan.one('project');
  if (project) plan.set({ 'is-prevailing-wage': project.get('is-prevailing-wage') });
}

export const wagesOfPlans = resource('job-production-plans', {
  onCreate: takeWages,
  onUpdate(plan, _context, previous) {
    if ('project' in previous) takeWages(plan);
  },
});

export const planComments = resource('comments', {
  filters: {
    'job-production-plan-project': (comment, { text }) => {
      const subject = comment.one('commentable');

      return subject?.type === 'job-production-plans' && subject.one('project')?.id === text;
    },
  },
});

export const projectHours = resource('time-sheet-line-items', {
  filters: {
    project(item, { names }) {
      const subject = item.one('time-sheet.subject');

      return names(
        subject?.is('trucker-shift-sets') ? undefined : subject?.one('job-production-plan.project'),
      );
    },
  },
});

export const projectCustomers = resource('project-customers', {
  required: ['project', 'customer'],
  meta: {
    current_user_can_destroy: (link, { user }) =>
      user.flag('is-admin') || link.many('project.broker').some((branch) => membersOf(branch).includes(user)),
  },
  onDelete(link) {
    const plans = link.many('project.job-production-plans');
    if (plans.some((plan) => plan.one('customer') === link.one('customer')))
      throw invalid('The customer has plans on the project.');
  },
});

export const projectCostCodes = resource('project-cost-codes', {
  computed: {
    'cost-code-description': (link) =>
      link.text('explicit-cost-code-description') || link.one('cost-code')?.get('description'),
  },
});

export const projectWages = resource('project-labor-classifications', {
  computed: {
    'prevailing-hourly-rate': (wage) =>
      roundTo(wage.number('basic-hourly-rate') + wage.number('fringe-hourly-rate'), 2),
  },
});

export const phases = resource('project-phases', {
  meta: { ...actualAmounts('project-phase-revenue-items'), sequence_index: sequenceIndexOf },
});

export const revenueItems = resource('project-revenue-items', {
  meta: actualAmounts('project-phase-revenue-items'),
});

export const phaseRevenueItems = resource('project-phase-revenue-items', { meta: actualAmounts() });

export const costItems = resource('project-phase-cost-items', {
  computed: {
    'quantity-strategy': (item) => item.one('project-phase-revenue-item')?.get('quantity-strategy'),
  },
});
