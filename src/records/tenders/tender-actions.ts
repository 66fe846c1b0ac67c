import { record } from '@data/records/record';
import { TenderAction } from './tender-action';

export class TenderOffer extends record('tender-offer', {}, { extends: TenderAction }) {}

export class TenderAcceptance extends record('tender-acceptance', {}, { extends: TenderAction }) {}

export class TenderRejection extends record('tender-rejection', {}, { extends: TenderAction }) {}

export class TenderCancellation extends record('tender-cancellation', {}, { extends: TenderAction }) {}

export class TenderReturn extends record('tender-return', {}, { extends: TenderAction }) {
  override get requiresComment() {
    return true;
  }
}
