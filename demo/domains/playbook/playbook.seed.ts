import type { Row, Values } from '@demo/database/row';
import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { commentsSeed } from '../comments/comments.seed';
import { peopleSeed } from '../people/people.seed';
import { projectsSeed } from '../projects/projects.seed';
import { livePlanSeed } from '../truck-movements/live-plan.seed';

const { admin, planner, operations } = DEMO_USERS;

interface Goal {
  name: string;
  short?: string;
  about?: string;
  status?: string;
  /** Each key result with its progress, or with the objectives beneath it. */
  wins: readonly (readonly [
    short: string,
    title: string,
    progress: number | null,
    beneath?: readonly Goal[],
  ])[];
  beneath?: readonly Goal[];
}

const TRUCKS_ON_TIME: Goal = {
  name: 'Trucks are at the plant when the plant is ready',
  short: 'On-time trucks',
  about: 'Waiting costs the crew more than the trucks do. First loads set the pace of the whole day.',
  status: 'on_track',
  wins: [
    ['First loads', '95 % of first loads leave within ten minutes of the plan', 0.7],
    [
      'Confirmations',
      'Every driver confirms the evening before',
      null,
      [
        {
          name: 'Truckers know tomorrow’s shifts by 3 PM',
          short: 'Early dispatch',
          status: 'on_track',
          wins: [
            ['By 2:30 PM', 'Lineups are dispatched by 2:30 PM on nine days of ten', 0.6],
            ['Late changes', 'No more than two changes after dispatch', 0.35],
          ],
        },
      ],
    ],
    ['Addresses', 'Nobody calls dispatch to ask for an address', 0.2],
  ],
};

const PAPERLESS: Goal = {
  name: 'No paper tickets leave the plant',
  short: 'Paperless',
  about: 'Tickets that arrive by themselves are billed a week sooner.',
  status: 'behind',
  wins: [
    ['Plants', 'All three plants send their tickets by themselves', 0.33],
    ['Inspectors', 'Inspectors sign on a tablet', 0.1],
  ],
  beneath: [
    {
      name: 'Foremen trust the tablet',
      short: 'Tablets',
      status: 'not_started',
      wins: [['Foremen', 'Every foreman has had an hour with it', 0]],
    },
  ],
};

const PLAYS: readonly (Goal & { scope: string; interest: number })[] = [
  {
    name: 'Start a new plant on digital tickets',
    short: 'Digital tickets',
    about: 'What it took at the last two plants, in the order in which it worked.',
    scope: 'match_all',
    interest: 0.6,
    wins: [
      ['Test ticket', 'The scale sends a test ticket', null],
      ['Both for a week', 'A week runs on both paper and tablet', null],
      ['Paper', 'Paper stops', null],
    ],
    beneath: [
      {
        name: 'The scale house is trained',
        wins: [['Weighing', 'Everyone has weighed out ten trucks', null]],
      },
    ],
  },
  {
    name: 'Win back an hour of hauling a day',
    short: 'One more hour',
    scope: 'organization',
    interest: 0.9,
    wins: [
      ['Waits', 'The three longest waits are known by name', null],
      ['Staggering', 'Start times are staggered by haul', null],
    ],
  },
  {
    name: 'Close out the project within a month',
    short: 'Close-out',
    scope: 'project',
    interest: 0.4,
    wins: [
      ['Quantities', 'All quantities are agreed', null],
      ['Invoice', 'The last invoice is out', null],
    ],
  },
];

/** A branch's objectives three levels deep, one of a project, and the plays that others start from. */
export const playbookSeed = seed(
  'playbook',
  [peopleSeed, projectsSeed, commentsSeed, livePlanSeed],
  ({ db, calendar }) => {
    const groups = ['Plant operators', 'Truckers', 'Owners'].map((title) =>
      db.add('stakeholder-classifications', { title }),
    );

    function add(goal: Goal, values: Values): Row {
      const isPlay = values['is-template'] === true;
      const days = isPlay ? {} : { 'start-on': calendar.day(-30), 'end-on': calendar.day(60) };
      const objective = db.add('objectives', {
        name: goal.name,
        'name-summary-explicit': goal.short,
        description: goal.about,
        commitment: goal.short === 'Paperless' ? 'aspirational' : 'committed',
        status: goal.status ?? 'unknown',
        ...days,
        ...(isPlay ? {} : { owner: planner.id, 'sales-responsible-person': admin.id }),
        ...values,
      });

      for (const [index, [short, title, progress, beneath = []]] of goal.wins.entries()) {
        const keyResult = db.add('key-results', {
          title,
          'title-summary-explicit': short,
          objective,
          'completion-percentage': progress,
          ...days,
          ...(isPlay
            ? {}
            : {
                owner: [planner, operations][index % 2]?.id,
                'customer-success-responsible-person': index === 0 ? admin.id : null,
              }),
        });
        for (const child of beneath) add(child, { ...values, parent: keyResult });
      }
      for (const child of goal.beneath ?? []) add(child, { ...values, parent: objective });

      return objective;
    }

    const branch = { organization: 'Broker|1' };
    const onTime = add(TRUCKS_ON_TIME, branch);
    add(PAPERLESS, branch);
    add(
      {
        name: 'Open the north lanes before the first frost',
        short: 'North lanes',
        status: 'on_track',
        wins: [
          ['Binder', 'The binder course is down', 0.8],
          ['Striping', 'Striping is booked', 0.5],
        ],
      },
      { ...branch, project: db.get('projects', 1) },
    );

    for (const { scope, interest, ...play } of PLAYS) {
      const row = add(play, { 'is-template': true, 'template-scope': scope });
      db.add('objective-stakeholder-classifications', {
        objective: row,
        'stakeholder-classification': groups[0],
        'interest-degree': interest,
      });
    }

    onTime.set({
      'latest-objective-status-post': db.add('posts', {
        'post-type': 'objective_status',
        'creator-name': 'vantrel_assistant',
        'published-at': calendar.at(-2, '16:00'),
        'short-text-content':
          'First loads left on time on eight of ten days. Both misses were at the west plant.',
        'text-content':
          'First loads left on time on **eight of ten days**. Both misses were at the west plant, where the loader was down.\n\n- Early dispatch holds.\n- Address calls have not gone down yet.',
      }),
    });

    const [firstWin] = onTime.many('key-results');
    db.add('comments', {
      commentable: firstWin,
      body: 'The west plant has a spare loader from Monday on.',
      'created-by': operations.id,
      'created-at': calendar.at(-1, '15:20'),
      'updated-at': calendar.at(-1, '15:20'),
    });
  },
);
