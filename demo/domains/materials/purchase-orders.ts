import type { Row } from '@demo/database/row';
import { invalid } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { dayOf } from '@lib/dates/day';

/** Returns a day of the order's window, or undefined if the window is open at that end. */
function dayAt(order: Row, key: string): string | undefined {
  return order.text(key) ? dayOf(new Date(order.text(key)), order.db.calendar.zone) : undefined;
}

export const purchaseOrders = resource('material-purchase-orders', {
  required: ['broker', 'material-supplier', 'material-type', 'quantity'],
  dependents: ['releases'],
  filters: {
    'valid-on-min': (order, { text }) => (dayAt(order, 'transaction-at-max') ?? text) >= text,
    'valid-on-max': (order, { text }) => (dayAt(order, 'transaction-at-min') ?? text) <= text,
    'base-material-type': (order, { text }) =>
      order.one('material-type')?.text('base-qualified-name') ===
      order.db.find('material-types', text)?.text('name'),
  },
});

export const releases = resource('material-purchase-order-releases', {
  required: ['purchase-order'],
  filters: {
    'material-supplier': 'purchase-order.material-supplier',
    active(release, { isTrue }) {
      const order = release.one('purchase-order');
      const endsAt = Date.parse(order?.text('transaction-at-max') ?? '') || Infinity;

      return (
        (order?.text('status') === 'approved' && endsAt >= Date.parse(release.db.calendar.at(0))) === isTrue
      );
    },
  },
  onCreate(release) {
    release.set({
      token: (36 ** 5 * 17 + Number(release.id) * 7_654_321).toString(36).slice(-6).toUpperCase(),
    });
  },
});

export const redemptions = resource('material-purchase-order-release-redemptions', {
  required: ['release', 'ticket-number'],
  onCreate(redemption) {
    const release = redemption.one('release');
    if (release?.text('status') === 'redeemed') throw invalid('This release has already been redeemed.');
    if (release?.text('status') !== 'approved') throw invalid('Only an approved release can be redeemed.');

    release.set({ status: 'redeemed' });
    redemption.set({
      'purchase-order': release.one('purchase-order'),
      broker: release.one('purchase-order.broker'),
      'material-supplier': release.one('purchase-order.material-supplier'),
      'material-type': release.one('purchase-order.material-type'),
      trucker: release.one('trucker'),
      'tender-job-schedule-shift': release.one('tender-job-schedule-shift'),
    });
  },
});

export const shiftsMatchingReleases = resource('job-schedule-shifts', {
  filters: {
    'matches-material-purchase-order-release'(shift, { text }) {
      const order = shift.db.find('material-purchase-order-releases', text)?.one('purchase-order');
      const isOver = Date.parse(order?.text('transaction-at-max') ?? '') < Date.parse(shift.text('start-at'));

      return (
        !isOver &&
        shift
          .many('job-production-plan.job-production-plan-material-types.material-type')
          .some((type) => type === order?.one('material-type'))
      );
    },
  },
});
