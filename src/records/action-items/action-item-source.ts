import { record } from '@data/records/record';

/** A record from which an action item can be created. */
export class ActionItemSource extends record('action-item-source', {}, { abstract: true }) {}
