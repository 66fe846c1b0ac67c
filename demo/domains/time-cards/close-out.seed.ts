import { seed } from '@demo/engine/seed';
import { groupToMap } from '@lib/lists/group-by';
import { membersOf } from '../people/members';
import { qualificationsSeed } from '../people/qualifications.seed';
import { readingsSeed } from '../tickets/readings.seed';
import { cardReviewSeed } from './card-review.seed';

const DAYS_TO_AUDIT = 4;
const CARDS_WITH_A_PHOTO = 4;

/** Seeds the close-out of the first branch: audited approvals, a job at prevailing wages to certify, and drivers' photos. */
export const closeOutSeed = seed(
  'close-out',
  [cardReviewSeed, qualificationsSeed, readingsSeed],
  ({ db, calendar }) => {
    const branch = db.get('brokers', 1);
    const cards = db.all('time-cards').filter((card) => card.one('broker') === branch);
    const approved = cards.filter((card) => card.text('status') === 'approved');
    const auditor = membersOf(branch)[0];

    db.get('broker-settings', 1).set({
      'is-auditing-time-card-approvals': true,
      'audit-time-card-approvals-start-on': calendar.day(-90),
    });
    for (const card of approved)
      if (card.text('start-at') < calendar.at(-DAYS_TO_AUDIT))
        db.add('time-card-approval-audits', {
          'time-card': card,
          user: auditor,
          note: card.number('down-minutes') > 0 ? 'The plant confirms the down time.' : null,
        });

    // Certifies one of the plan's cards. The others wait.
    const ofPlans = [...groupToMap(approved, (card) => card.one('job-production-plan'))];
    const [plan, [certified] = []] = ofPlans.find(([, own]) => own.length > 1) ?? [];
    plan?.set({ 'is-prevailing-wage': true });
    db.add('time-card-payroll-certifications', { 'time-card': certified });

    const photographed = cards.filter((card) => card.one('trucker')?.id !== '1').slice(-CARDS_WITH_A_PHOTO);
    for (const card of photographed)
      db.add('file-attachments', {
        'attached-to': card,
        'file-name': 'signed-ticket.jpg',
        'object-key': `signed-ticket-${card.id}`,
        'created-by': card.one('driver'),
        'created-at': card.get('end-at'),
      });
  },
);
