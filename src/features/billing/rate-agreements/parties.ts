import type { RecordOf } from '@core/store/record-types';
import { joinPresent } from '@lib/text/join';
import type { RateAgreement } from '@records/rates/rate-agreement';

/** The organization that a branch has an agreement with. */
export type Party = RecordOf<'customer' | 'trucker'>;

/** A branch sells to its customers and buys from its truckers. */
export function sidesOf(branch: RecordOf<'broker'>, party: Party) {
  return party.isA('customer')
    ? ({ buyer: party, seller: branch, buyerType: 'Customer', sellerType: 'Broker' } as const)
    : ({ buyer: branch, seller: party, buyerType: 'Broker', sellerType: 'Trucker' } as const);
}

/** "Prairie Materials sells to Elm Paving" */
export function describeSides({ buyer, seller }: RateAgreement): string {
  return joinPresent([seller?.companyName, buyer?.companyName], ' sells to ');
}
