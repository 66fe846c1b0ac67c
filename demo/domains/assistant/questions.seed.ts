import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { glossarySeed } from '../content/glossary.seed';
import { newsSeed } from '../content/news.seed';
import { peopleSeed } from '../people/people.seed';
import { writeAnswer } from './answering';

type Asker = keyof typeof DEMO_USERS;

/** The newest first. A question without an answer text gets one from the glossary and the release notes. */
const QUESTIONS: readonly [asker: Asker, question: string, answer?: string][] = [
  [
    'driver',
    'Why should I share my location while I am on a shift?',
    'Your position tells the dispatcher and the plant when you will arrive, so that they can load you without a wait. It is shared only while you work.',
  ],
  [
    'planner',
    'How do I copy a plan to another day?',
    'Open the plan, choose **Copy** in its menu, and pick the days. Crews, materials and truck requirements come along; tickets do not.',
  ],
  [
    'customer',
    'Where do I enter the hours of my crew?',
    'On the plan’s page, under **Time Sheets**. Copy the hours of one laborer to the others, then submit them together.',
  ],
  ['driver', 'What does the segment "standby" mean on my time card?'],
  [
    'trucker',
    'How long does it take until an approved time card is invoiced?',
    'Time cards are invoiced in the next batch of the branch, which is usually once a week.',
  ],
  [
    'customer',
    'Which jobs still need trucks for tomorrow?',
    'The **Planning Board** marks them in red: open it for tomorrow, and set “Trucks” to “Short”.',
  ],
  [
    'operations',
    'Why is a truck shown as offline although its driver is hauling?',
    'The phone has sent no position for more than five minutes. Mostly its battery saver stops the app: see **Diagnose** under GPS.',
  ],
  ['planner', 'What is the difference between a tender and an assignment?'],
  [
    'driver',
    'How do I correct a ticket with the wrong tons?',
    'Open the ticket, choose **Correct**, and enter the tons that the scale printed. The plant confirms it.',
  ],
  [
    'trucker',
    'Can I offer two drivers for one shift?',
    'No. Split the shift first, or ask the planner for a second one.',
  ],
  [
    'customer',
    'How do I report that the paver is broken?',
    'Tap **New Incident** on the plan and choose “Equipment”. The planner and the mechanic are told at once.',
  ],
  ['customer', 'Where can I see what yesterday’s job has cost?'],
  [
    'operations',
    'How can I message all the drivers of a plan?',
    'Open the plan and choose **Broadcast Message**.',
  ],
  ['planner', 'What are loaded miles?'],
  [
    'driver',
    'My ticket photo does not upload. What can I do?',
    'It is kept on your phone and goes out as soon as you have a signal again. Don’t log out before then.',
  ],
  [
    'trucker',
    'How do I add a new driver to my company?',
    'Under **Users**, choose **New Membership** and enter the driver’s mobile number.',
  ],
  [
    'customer',
    'Who can approve a time card?',
    'The managers of the branch, and the foreman of the job if the branch has allowed it.',
  ],
  ['planner', 'How many tons fit on a tri-axle?'],
  [
    'operations',
    'What happens to the lineup when a driver calls in sick?',
    'Mark the driver as unavailable. Their shifts are open again, and the lineup proposes who could take them.',
  ],
  [
    'driver',
    'When do I have to be at the plant?',
    'Your shift shows it as **Start at**. Be ready to load at that time.',
  ],
  [
    'customer',
    'How do I see which truck comes next?',
    'On the plan’s **Monitor**: trucks on their way are listed by their time of arrival.',
  ],
  [
    'planner',
    'Why can I not change the start time of an approved plan?',
    'Its trucks have been dispatched. Request a schedule change, so that everybody is told.',
  ],
  [
    'trucker',
    'Where do I find the rates that we have agreed on?',
    'Under **Rate Agreements**, which your managers can open.',
  ],
  ['customer', 'What is the surplus on a purchase order?'],
  [
    'operations',
    'How do I void a duplicate ticket?',
    'Open it and choose **Invalidate**. It stays in the list, struck out.',
  ],
  [
    'driver',
    'How do I change the language of the app?',
    'In the menu that Esc or the magnifier opens, choose **Preferences** and then your language.',
  ],
  [
    'planner',
    'How do I keep a page that I use every day?',
    'Open the menu with Esc, find the page and press its star.',
  ],
  ['customer', 'What is a cold load?'],
  [
    'trucker',
    'How do I download my invoices?',
    'Open **Invoices**, choose the period, and press **Export**.',
  ],
  ['customer', 'Can I see the trucks of my job on a map?', 'Yes: open the plan and choose **Map**.'],
];

export const questionsSeed = seed('questions', [peopleSeed, glossarySeed, newsSeed], ({ db, calendar }) => {
  for (const [index, [asker, content, text]] of QUESTIONS.entries()) {
    const question = db.add('questions', {
      content,
      'asked-by': DEMO_USERS[asker].id,
      'created-by': DEMO_USERS[index % 7 === 6 ? 'admin' : asker].id,
      'created-at': calendar.at(-index, '09:40'),
      'is-public': index % 4 === 1,
      'is-triaged': index % 3 === 2,
      'assigned-to': index % 5 === 3 ? DEMO_USERS.admin.id : null,
    });
    const answer = db.add('answers', { question });
    question.set({ answer, answers: [answer] });
    writeAnswer(answer, text);

    if (index % 6 === 4)
      db.add('answer-feedbacks', { answer, score: 0.4, notes: 'I still don’t know where to tap.' });
    if (index % 10 === 8)
      db.add('answer-feedbacks', {
        answer,
        score: 0.7,
        'better-content': `${text ?? ''} Ask the plant if it is urgent.`,
      });
  }
});
