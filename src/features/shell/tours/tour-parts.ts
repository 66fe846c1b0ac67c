/** The parts of the screens that a step can point at. With "click:", reaching the step presses the part's first button. */
export const TOUR_PARTS = {
  'page-header': 'Any page: title and buttons',
  'page-toolbar': 'Any page: search and filters',
  'page-body': 'Any page: content',

  'plan-days': 'Plans: choice of days',
  'plan-filters': 'Plans: search and filters',
  'plan-rows': 'Plans: list',
  'click:plan-settings': 'Plans: what the list shows, opened',
  'new-plan': 'Plans: new plan',
} as const;

export type TourPart = keyof typeof TOUR_PARTS;
