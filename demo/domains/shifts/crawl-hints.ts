import type { Row } from '@demo/database/row';
import { crawlHints, type RouteHint } from '@demo/engine/crawl-hints';

/** The ids of a shift that has been worked and rated, as its customer or its trucker sees it. */
function ratedShift(side: 'customer' | 'trucker'): RouteHint {
  const idsOf = (feedback: Row | undefined) => {
    const worked = feedback?.one('tender-job-schedule-shift');
    const planned = worked?.one('job-schedule-shift');

    return {
      branch_id: planned?.one('broker'),
      customer_id: planned?.one('customer'),
      trucker_id: planned?.one('accepted-trucker'),
      shift_id: side === 'trucker' ? worked : planned?.one('accepted-customer-tender-job-schedule-shift'),
      feedback_id: feedback,
    };
  };

  return { params: (db) => idsOf(db.all('shift-feedbacks').at(-1)) };
}

export const shiftCrawlHints = crawlHints({
  types: { shift_id: 'tender-job-schedule-shifts', feedback_id: 'shift-feedbacks' },
  routes: {
    'customers.show.shifts.show': ratedShift('customer'),
    // What drivers have answered is asked for again with the next poll.
    'truckers.show.shifts.show': {
      ...ratedShift('trucker'),
      optionalRequests: /^\/v1\/driver-assignment-(acknowledgements|refusals)\?/,
    },
    // An offer is new for a week, counted in the reader's own days.
    'truckers.show.dashboard': { readersRequests: /^\/v1\/broker-tenders\?/ },
    'truckers.show.shift-scoreboard': { readersRequests: /^\/v1\/broker-tenders\?/ },
    // The page asks for the other shifts of the same day, on the reader's clock.
    'shifts.show.edit': { readersRequests: /^\/v1\/tender-job-schedule-shifts\?.*active-as-of/ },
  },
});
