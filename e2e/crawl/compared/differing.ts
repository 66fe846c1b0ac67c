/** Screens that must differ from a new one, and why. */
export const DIFFERING: Readonly<Record<string, string>> = {
  'browse.branches.show.customers.show.shifts.show.material-transactions.show':
    'Its truck is under way, and each visit shows how far it has come by then',
  'browse.branches.show.material-suppliers.show.plans':
    'Its charts keep the hours of a plan that leaves the day, so that no refresh moves their axis',
  'browse.branches.show.material-suppliers.show.material-sites.show.plans':
    'Its chart keeps the hours of a plan that leaves the day, for the same reason',
};
