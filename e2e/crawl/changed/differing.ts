/** Screens that do not follow all that others change, and what they miss. */
export const DIFFERING: Readonly<Record<string, string>> = {
  'about.project-cost-classifications': 'The names of resources and units are read once',
  'browse.admin.project-cost-classifications': 'The names of resources and units are read once',
  'browse.branches.show.project-cost-classifications': 'The names of resources and units are read once',
  'browse.branches.show.customers.show.driver-days': 'The names of truckers are read once',
  'browse.branches.show.customers.show.equipments.show':
    'Its places and the stops of its moves are read once',
  'browse.branches.show.customers.show.monitor.job-production-plan-monitoring':
    'The weather of a deleted plan stays',
  'browse.branches.show.truckers.show.shifts.shift-assignments':
    'The text of a driver’s refusal is read once',
  'browse.admin.action-items': 'A deleted item stays until the page is opened anew',
  'browse.branches.show.customers.show.job-production-plans.show': 'A deleted comment is back on coming back',
  'browse.branches.show.customers.show.projects.show.phases.show':
    'Actuals that moved to another item still count',
  'browse.branches.show.customers.show.projects.show.revenue-items.show':
    'Actuals that moved to another item still count',
  'browse.branches.show.customers.show.rate-agreements.service-type-unit-of-measure-cohorts.show':
    'A deleted unit is still named',
  'browse.branches.show.customers.show.shifts.show.material-transactions.show':
    'The track follows a deleted preload only on a new visit',
  'browse.branches.show.customers.show.time-card-management': 'A plan that moved to another day stays',
  'browse.branches.show.truckers.show.shifts.management': 'The text of a driver’s refusal is read once',
  'browse.branches.show.vantrel': 'An objective that moved to another branch still counts',
  'browse.questions.show': 'A deleted membership is still named beside the asker',
  'browse.time-sheets.show': 'A deleted equipment requirement is still offered',
};

/** Screens that load so much with each poll that eleven minutes of it outlast the test. */
export const TOO_HEAVY: readonly string[] = ['browse.branches.show.lineups.show'];
