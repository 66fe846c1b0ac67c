import type { Row } from '@demo/database/row';
import type { Context } from '@demo/engine/context';
import { resource } from '@demo/engine/resource';
import { fulfill, fulfillmentRunsOf, takeReadyShifts } from './fulfillment';

const FULFILLMENT_MS = 1500;

function fulfillSoon(dispatch: Row, { later }: Context): void {
  dispatch.set({ 'is-fulfilling': true });
  later(FULFILLMENT_MS, () => fulfill(dispatch));
}

export const lineupDispatches = resource('lineup-dispatches', {
  required: ['lineup'],
  dependents: ['lineup-dispatch-shifts'],
  meta: { fulfillment_results: fulfillmentRunsOf },
  onCreate(dispatch, context) {
    takeReadyShifts(dispatch);
    fulfillSoon(dispatch, context);
  },
});

export const fulfillmentClerks = resource('lineup-dispatch-fulfillment-clerks', {
  required: ['lineup-dispatch'],
  onCreate(clerk, context) {
    for (const dispatch of clerk.many('lineup-dispatch')) fulfillSoon(dispatch, context);
  },
});
