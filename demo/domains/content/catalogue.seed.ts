/*
 * Fills the demo with product features and press releases. Both lists give their days relative to
 * today, so the dates move along with the demo's calendar. A null day marks something that is not
 * out yet: the record is still added, but without a release date.
 */
import { seed } from '@demo/engine/seed';

/**
 * The order of the values must match the destructuring in `catalogueSeed`: generic name, branded
 * name, stage, description, differentiation, scale and release day. The two numbers side by side
 * are easy to swap, and the types would not object.
 */
const FEATURES = [
  [
    'Day planning board',
    'PaveBoard',
    'plan',
    'All plans of a day side by side, to be moved and copied.',
    8,
    9,
    -400,
  ],
  [
    'Shift tendering',
    'OpenHaul',
    'plan',
    'Offers shifts to truckers, and takes the first that accepts.',
    7,
    8,
    -320,
  ],
  ['Truck dispatch', 'Lineup', 'do', 'Puts the trucks of a day in the order in which they load.', 9, 9, -270],
  ['Ticket photos', 'SnapTicket', 'do', 'Reads the tons off a photographed scale ticket.', 6, 7, -90],
  ['Live production', 'TonWatch', 'check', 'Compares the tons laid with the goal, hour by hour.', 8, 7, -200],
  [
    'Trucking report cards',
    'HaulScore',
    'check',
    'Rates truckers by waiting time, late starts and loads.',
    5,
    6,
    -150,
  ],
  ['Action items', null, 'act', 'Follows up what went wrong, with an owner and a day.', 3, 8, -60],
  ['Plant stops', null, 'act', 'Tells every plan of a plant when it stops and starts again.', 7, 4, null],
] as const;

const RELEASES = [
  {
    headline: 'Paving crews lose an hour less to waiting trucks',
    subheadline: 'A season of data from 40 crews',
    slug: 'an-hour-less-waiting',
    body: '<p>Crews that planned their lineups a day ahead waited <strong>52 minutes less</strong> for trucks.</p><p>“We send the same number of trucks, but they no longer arrive together,” says a planner.</p>',
    day: -18,
  },
  {
    headline: 'Truckers see their pay before they accept a shift',
    subheadline: 'Tenders now name the rate and the expected hours',
    slug: 'pay-before-the-shift',
    body: '<p>Every offer names its rate, its expected hours and the fuel surcharge of the week.</p>',
    day: -75,
  },
  {
    headline: 'A winter school for dispatchers',
    subheadline: null,
    slug: null,
    body: '<p>To be written.</p>',
    day: null,
  },
];

export const catalogueSeed = seed('catalogue', [], ({ db, calendar }) => {
  for (const [generic, branded, stage, description, differentiation, scale, day] of FEATURES) {
    db.add('features', {
      'name-generic': generic,
      'name-branded': branded,
      'pdca-stage': stage,
      description,
      'differentiation-degree': differentiation,
      scale,
      'released-on': day === null ? null : calendar.day(day),
    });
  }

  // `day` is taken out because the other fields go into the record under their own names.
  for (const { day, ...release } of RELEASES) {
    // A release is created two days before it comes out: day -18 gives -20. A draft counts from
    // today, which gives -2, so it is unpublished but still has a creation date in the past.
    db.add('press-releases', {
      ...release,
      published: day !== null,
      'released-at': day === null ? null : calendar.at(day, '09:00'),
      'location-name': 'Aurora, IL',
      'created-at': calendar.at((day ?? 0) - 2, '11:30'),
    });
  }
});
