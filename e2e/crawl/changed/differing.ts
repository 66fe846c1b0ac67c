const ENCLOSED = 'It shows texts of a record that came along with another, which is not asked for again';

/** Screens that do not yet follow all that others change, and why. */
export const DIFFERING: Readonly<Record<string, string>> = {
  'about.project-cost-classifications': ENCLOSED,
  'browse.admin.project-cost-classifications': ENCLOSED,
  'browse.admin.question-triage': 'Its pages are kept as they were first loaded',
  'browse.branches.show': 'Its cards are loaded once',
  'browse.branches.show.customers.show.driver-days': ENCLOSED,
  'browse.branches.show.active-shifts': 'Deleted tickets go on counting',
  'browse.branches.show.customers.show.equipments.show': 'The stops of its moves are loaded once',
};
