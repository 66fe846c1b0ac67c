import type { Flow } from '@core/tasks/run';
import type { AsyncRule, Verdict } from '@core/validation/rule';
import { validates } from '@core/validation/validates';
import type { Maybe } from '@lib/values/presence';

/** Waits for a list that the server provides. */
type LoadList = () => Flow<readonly string[]>;

export function plateJurisdiction(code: Maybe<string>, loadCodes: LoadList): AsyncRule {
  return listed(code, loadCodes, 'is not a valid plate jurisdiction code');
}

export function tractorColorName(name: Maybe<string>, loadNames: LoadList): AsyncRule {
  return listed(name, loadNames, 'is not a valid tractor color name');
}

interface Trailer {
  truckerId: Maybe<string>;
  tractor: Maybe<{ truckerId: Maybe<string> }>;
}

export function tractorOfSameTrucker({ truckerId, tractor }: Trailer) {
  return validates.inline(
    () =>
      !truckerId ||
      !tractor ||
      tractor.truckerId === truckerId ||
      'tractor must belong to the same trucker as the trailer',
  );
}

function listed(value: Maybe<string>, loadList: LoadList, message: string): AsyncRule {
  return validates.async({ allowBlank: true }, function* (): Flow<Verdict> {
    return (yield* loadList()).includes(value ?? '') || message;
  });
}
