import type { Maybe } from '@lib/values/presence';

interface Drafted {
  sellerOperationsContactDraftId: Maybe<string>;
  trailerDraftId: Maybe<string>;
}

interface Assigned {
  sellerOperationsContactId?: Maybe<string>;
  trailerId?: Maybe<string>;
}

/** Also clears the draft that an assignment replaces. Otherwise, "Confirm" would give the shift back to that driver or trailer. */
export function replacingDrafts<Values extends Assigned>(shift: Drafted, values: Values) {
  return {
    ...(shift.sellerOperationsContactDraftId &&
      values.sellerOperationsContactId && { sellerOperationsContactDraftId: null }),
    ...(shift.trailerDraftId && values.trailerId && { trailerDraftId: null }),
    ...values,
  };
}
