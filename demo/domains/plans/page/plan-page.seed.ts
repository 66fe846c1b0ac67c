import type { Row } from '@demo/database/row';
import { PAY_ITEMS } from '@demo/domains/projects/pay-items';
import { projectsSeed } from '@demo/domains/projects/projects.seed';
import { copyAgreedRates } from '@demo/domains/rates/rates';
import { timeCardsSeed } from '@demo/domains/time-cards/time-cards.seed';
import { seed } from '@demo/engine/seed';
import { formatNumber } from '@lib/numbers/format-number';
import { broadcast } from './broadcasts';

const MESSAGES = [
  'Gate code for the staging yard is posted at the trailer. Please line up on the east shoulder.',
  'Tarps are required on every load.',
];
const MESSAGES_OF_THE_DAY = [
  ...MESSAGES,
  'The plant is running about 15 minutes behind. Keep your place in line.',
];

const RISKS = [
  'Live traffic beside the paver',
  'Overhead lines where trucks raise their beds',
  'Trucks backing in without a spotter',
];

/** The data on the pages of approved and complete plans. */
export const planPageSeed = seed('plan-page', [timeCardsSeed, projectsSeed], ({ db, calendar, random }) => {
  for (const plan of db.all('job-production-plans').slice(0, 60)) {
    const status = plan.text('status');
    if (plan.flag('is-template') || !['approved', 'complete'].includes(status)) continue;

    const sentAt = calendar.minutesAfter(-40, [plan.text('start-at'), calendar.now].toSorted()[0]);
    const messages = plan.text('start-at') > calendar.now ? MESSAGES : MESSAGES_OF_THE_DAY;
    broadcast(plan, random.pick(messages), { 'created-by': plan.one('planner'), 'created-at': sentAt });

    db.add('job-production-plan-safety-risks', {
      'job-production-plan': plan,
      description: random.pick(RISKS),
    });
    for (const kind of ['customer-tenders', 'broker-tenders'])
      plan.many(`zombie-job.${kind}`).forEach(copyAgreedRates);
    bookToCostCodes(plan);

    if (status !== 'complete') continue;

    db.add('job-site-times', {
      'job-production-plan': plan,
      user: plan.one('zombie-job.foreman'),
      'start-at': calendar.minutesAfter(-30, plan.text('start-at')),
      'end-at': plan.get('end-at'),
      description: 'Setting up, paving and clearing the lane',
    });

    const tons = (key: string) => `${formatNumber(plan.number(key), { precision: 0 })} tons`;
    db.add('job-production-plan-recaps', {
      plan,
      markdown: [
        `The crew finished **${plan.text('job-name')}**.`,
        '',
        '- Production',
        `  - Planned: ${tons('planned-tons')}`,
        `  - Delivered: ${tons('tons')}`,
        `- Trucks: ${plan.many('job-schedule-shifts').length}`,
      ].join('\n'),
    });
  }
});

/** Books each ticket to the cost code of its material, and each time card in equal shares to all of the plan's cost codes. */
function bookToCostCodes(plan: Row): void {
  const codes = plan.many('job-production-plan-cost-codes.cost-code');
  if (codes.length === 0) return;

  const sharesOf = (booked: readonly Row[]) =>
    booked.map(({ id }) => ({ cost_code_id: Number(id), percentage: 1 / booked.length }));

  for (const ticket of plan.many('material-transactions')) {
    const item = PAY_ITEMS.find(({ material }) =>
      ticket.one('material-type')?.text('name').includes(material),
    );

    plan.db.add('material-transaction-cost-code-allocations', {
      'material-transaction': ticket,
      details: sharesOf(codes.filter((code) => code.text('code') === item?.costCode)),
    });
  }

  for (const card of plan.many('tender-job-schedule-shifts.time-cards'))
    plan.db.add('time-card-cost-code-allocations', { 'time-card': card, details: sharesOf(codes) });
}
