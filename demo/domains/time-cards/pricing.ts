import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { roundTo } from '@lib/numbers/arithmetic';
import { isEditableStatus } from '@records/time-cards/time-card-statuses';
import { reviseInvoices } from '../invoices/revise-invoices';
import { rateFor } from '../rates/matching';
import { priceOn } from '../rates/rates';

/** Returns the trucker's pay without the cost indexes, and the amount that these add to each unit. */
export function baseOf(rate: Row | undefined, price: number | undefined, quantity: number) {
  const basePrice = rate?.number('price-per-unit') ?? 0;

  return {
    'rate-base-amount-broker': basePrice,
    'base-amount-broker': roundTo(quantity * basePrice, 2),
    'rate-adjustments-amount-broker': rate && roundTo((price ?? basePrice) - basePrice, 4),
  };
}

export type Side = 'customer' | 'broker';

export const SIDES: readonly Side[] = ['customer', 'broker'];
export const LINES = 'service-type-unit-of-measure-quantities';

/** The shift under the tender that prices this side of a card. */
export function shiftOn(card: Row, side: Side): Row | undefined {
  return card.one(
    side === 'customer' ? 'accepted-customer-tender-job-schedule-shift' : 'tender-job-schedule-shift',
  );
}

export const serviceOf = (line: Row) => line.one('service-type-unit-of-measure.service-type')?.text('name');

export const followsTimes = (line: Row) =>
  line.one('service-type-unit-of-measure')?.text('name') === 'Transportation Hour';

function priceLine(line: Row, card: Row): void {
  const unit = line.one('service-type-unit-of-measure');

  if (serviceOf(line) === 'Shortfall') return;
  if (followsTimes(line))
    line.set({ 'calculated-quantity': card.number('total-hours'), quantity: card.number('total-hours') });

  if (line.get('explicit-quantity') !== null) line.set({ quantity: line.number('explicit-quantity') });
  const quantity = line.number('quantity');

  for (const side of SIDES) {
    const shift = shiftOn(card, side);
    const rate = shift && rateFor(shift, unit);
    const price = rate && priceOn(rate, card.db.calendar.dayOf(card.text('start-at')));
    const isMissing = price === undefined && shift && quantity > 0 && serviceOf(line) === 'Transportation';

    line.set({
      [`quantity-${side}`]: quantity,
      [`rate-amount-${side}`]: price ?? null,
      [`rate-status-${side}`]: isMissing ? 'missing' : (rate?.text('status') ?? null),
      [`amount-${side}`]: roundTo(quantity * (price ?? 0), 2),
      ...(side === 'broker' && baseOf(rate, price, quantity)),
    });
  }
}

export function priceCard(card: Row): void {
  for (const line of card.many(LINES)) priceLine(line, card);
}

const priceOwner = (line: Row) => line.many('quantifies').forEach(priceCard);

export const pricedLines = resource(LINES, {
  defaults: { 'show-on-time-card': true },
  computed: { 'calculated-amount-customer': (line) => line.number('amount-customer') },
  onCreate: priceOwner,
  onUpdate: priceOwner,
});

const TIMES = ['start-at', 'end-at', 'down-minutes'];

export const pricedCards = resource('time-cards', {
  onUpdate(card, _context, previous) {
    if (!isEditableStatus(card.text('status')) && TIMES.some((key) => key in previous))
      throw invalid({ status: `is ${card.text('status')}, so the times cannot be changed` });

    priceCard(card);
  },
});

function applyChange(change: Row): void {
  const asked = Object.entries(change.get('time-changes-attributes') ?? {})
    .filter(([, value]) => value !== null)
    .map(([key, value]): [string, unknown] => [key.replaceAll('_', '-'), value]);

  for (const card of change.many('time-card')) {
    change.set({
      'is-processed': true,
      'time-changes-details': Object.fromEntries(asked.map(([key, value]) => [key, [card.get(key), value]])),
    });
    reviseInvoices([card], change.one('created-by'), () => priceCard(card.set(Object.fromEntries(asked))));
  }
}

export const timeChanges = resource('time-card-time-changes', {
  required: ['time-card', 'comment'],
  onCreate(change) {
    if (
      !isEditableStatus(change.one('time-card')?.text('status')) &&
      !change.flag('skip-time-card-not-editable')
    )
      throw invalid({ 'time-card': 'is not editable' });

    applyChange(change);
  },
});

export const timeChangeProcessing = resource('process-time-card-time-changes', {
  onCreate(request, { db }) {
    const ids = (request.get('time-card-time-change-ids') ?? []) as readonly string[];

    const results = ids.map((id) => {
      const change = db.find('time-card-time-changes', id);
      if (change && !change.flag('is-processed')) applyChange(change);

      const isProcessed = change?.flag('is-processed') ?? false;
      if (!isProcessed && request.flag('delete-unprocessed')) change?.remove();

      return [isProcessed, id];
    });

    request.set({ results });
  },
});
