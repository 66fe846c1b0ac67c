import type { Owner } from '@core/services/owner';
import type { Run } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { presence } from '@lib/values/presence';

export interface DispatchChoices {
  comment: string;
  autoOfferCustomerTenders: boolean;
  autoOfferTruckerTenders: boolean;
  autoAcceptTruckerTenders: boolean;
}

/** Returns whether every lineup was dispatched. The user has been shown any refusal. */
export function createDispatches(
  owner: Owner,
  lineupIds: readonly string[],
  choices: DispatchChoices,
): Run<boolean> {
  const dispatches = lineupIds.map((lineupId) => owner.use(Store).create('lineup-dispatch', { lineupId }));

  return trySave(dispatches, { ...choices, comment: presence(choices.comment) });
}
