/*
 * Fills the demo with release notes and newsletters, some published, some dated ahead and some
 * still drafts. Days count from today, and a missing day is what makes an entry a draft. Each
 * release note is passed to `suggest` once it exists, and newsletters whose day has passed are
 * also announced to their audience. It builds on `peopleSeed`, because the entries name demo users
 * as their writers.
 */
import type { Values } from '@demo/database/row';
import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { peopleSeed } from '../people/people.seed';
import { audienceOf, notify } from './newsletters';
import { suggest } from './release-notes';

/**
 * The writers of the entries below, who are stored by their ids.
 */
const { admin, planner, trucker, customer, operations } = DEMO_USERS;

/** Days from today, the writer, the headline and the description. A note without a day is still being written. */
const NOTES: [day: number | null, writer: { id: number }, headline: string, description: string][] = [
  [
    -1,
    admin,
    'Find a page by typing its name',
    'Press Escape on any screen and type part of a page, a customer or a job number. The page that you use most comes first, so that two keys take you back to it.',
  ],
  [
    -6,
    planner,
    'The planning board shows late trucks',
    'A plan whose first truck has not reached the plant by its loading time now stands out on the planning board. Select the plan to see which driver is late and to call the dispatcher.',
  ],
  [
    -13,
    admin,
    'Drivers can photograph a scale ticket',
    'At the scale, a driver takes a photo of the ticket in place of typing its number. The office sees the photo beside the load and corrects the tons if they differ.',
  ],
  [
    -20,
    operations,
    'Time cards carry the standby hours',
    'Standby hours that a crew leader grants on the job go straight onto the time card of each truck. The trucker sees the reason beside the hours before approving the invoice.',
  ],
  [
    -34,
    admin,
    'Tenders name the trailer that a job needs',
    'When a mix needs a trailer with a moving floor, the tender says so, and the trucker is offered only the drivers who pull one. Offers that name no trailer go out as before.',
  ],
  [
    -48,
    planner,
    'Copy a whole week of plans',
    'Choose the plans of a week and copy them to the next one. The copies keep their crews and materials, and ask for new loading times where a plant is closed.',
  ],
  [
    3,
    admin,
    'Plants can announce a stop',
    'A plant that has to stop tells every plan that loads there, with the time at which it expects to load again. Drivers on the way are told on their phones.',
  ],
  [
    null,
    planner,
    'Crew calendars on the phone',
    'A foreman sees the next two weeks of the crew on the phone, with the address and the first load of each job.',
  ],
];

/**
 * The blank lines and the hyphens are part of the text: it is Markdown, with a list and bold
 * words.
 */
const SAFETY = `Three trucks were struck from behind in **work zones** this month, all of them while backing up to the paver.

- Wait for the spotter, and lower the window.
- Stop when you lose sight of the spotter.
- Keep the beacon on until you are back in traffic.

Thank you for getting everyone home.`;

/**
 * The newsletters, with their organization and their text. Without an organization, a newsletter belongs to the administrators.
 * `day` counts from today, and only published ones have it.
 */
const NEWSLETTERS: (Values & { day?: number })[] = [
  {
    day: -2,
    organization: 'Broker|1',
    summary: 'Backing up to the paver: three rules',
    body: SAFETY,
    'user-scopes': ['having_trucker_membership', 'having_broker_membership'],
    'created-by': planner.id,
  },
  {
    day: -16,
    organization: 'Broker|1',
    summary: 'What to check on your trailer',
    body: 'Before the first load of the day, check the **tarp**, the lights and the tires of your trailer. A tarp that does not close can cost a load of mix.\n\nOur shop checks trailers for free on Saturday, from 7:00 to noon.',
    'user-scopes': ['having_trucker_membership'],
    'created-by': operations.id,
  },
  {
    day: 5,
    organization: 'Broker|1',
    summary: 'New loading times at the north plant',
    body: 'From Monday the north plant loads from **5:30 am**. Ask your dispatcher for the new first loads.',
    'user-scopes': ['having_trucker_membership', 'having_customer_membership'],
    'created-by': planner.id,
  },
  {
    organization: 'Broker|1',
    summary: 'Night work on the interstate',
    body: 'Draft: which lanes close, who to call, where to wait.',
    'created-by': planner.id,
  },
  {
    day: -9,
    organization: 'Customer|1',
    summary: 'Our crews laid 40,000 tons this season',
    body: 'That is a tenth more than last year, with one crew fewer. Well done!',
    'user-scopes': ['having_customer_membership'],
    'created-by': customer.id,
  },
  {
    organization: 'Customer|1',
    summary: 'Winter training',
    body: 'Draft: dates and subjects.',
    'created-by': customer.id,
  },
  {
    day: -4,
    organization: 'Trucker|1',
    summary: 'Fuel cards are changing',
    body: 'Your new fuel card comes with the next pay slip. The old one works until the end of the month.',
    'user-scopes': ['having_trucker_membership'],
    'created-by': trucker.id,
  },
  {
    organization: 'Trucker|1',
    summary: 'Yard rules',
    body: 'Draft: parking, washing and keys.',
    'created-by': trucker.id,
  },
  {
    day: -11,
    summary: 'Welcome to the new season',
    body: 'The new [release notes](#/browse/release-notes) tell what has changed since the autumn. Write to us if you miss something.',
    'user-scopes': ['admins', 'having_broker_membership', 'having_trucker_manager_membership'],
    'created-by': admin.id,
  },
  { summary: 'Survey of the year', body: 'Draft: five questions at most.', 'created-by': admin.id },
];

export const newsSeed = seed('news', [peopleSeed], ({ db, calendar }) => {
  for (const [day, { id }, headline, description] of NOTES) {
    // An entry is created the day before its release, but never later than yesterday. Day -6 gives
    // -7, while day 3 and a draft both give -1. The note for day 3 is therefore published with a
    // release date that is still ahead, and only the one without a day is unpublished.
    const note = db.add('release-notes', {
      headline,
      description,
      'released-on': day === null ? null : calendar.day(day),
      'is-published': day !== null,
      scopes: ['BrokerMembership:manager', 'BrokerMembership:operations'],
      'created-by': id,
      'created-at': calendar.at(Math.min(day ?? 0, 0) - 1, '09:20'),
    });
    // Needs the stored record, so it can run only after `add`.
    suggest(note);
  }

  // Adds the newsletters from the oldest to the latest. Drafts count as day 0, so they come after
  // day -2 and before day 5, and keep their order among themselves. `toSorted` returns a copy and
  // leaves `NEWSLETTERS` as it is.
  const inOrder = NEWSLETTERS.toSorted((one, other) => (one.day ?? 0) - (other.day ?? 0));

  // `day` is taken out because it is no field of a newsletter; the other values are stored as they
  // stand.
  for (const { day, ...values } of inOrder) {
    // Drafts are told apart by `undefined`, not by a falsy day, so a newsletter of day 0 would
    // count as published today. The creation date follows the same rule as for the notes: day -16
    // gives -17, and day 5 gives -1.
    const newsletter = db.add('newsletters', {
      ...values,
      'is-published': day !== undefined,
      'published-on': day === undefined ? null : calendar.day(day),
      'created-at': calendar.at(Math.min(day ?? 0, 0) - 1, '14:05'),
    });
    // Only newsletters from before today are announced, at seven in the morning of their day. The
    // one for day 5 is marked as published, but nobody has been notified of it yet. The audience
    // is worked out from the stored record, so the newsletter has to be added first.
    if (day !== undefined && day < 0)
      notify(newsletter, audienceOf(newsletter), 'newsletter', calendar.at(day, '07:00'));
  }
});
