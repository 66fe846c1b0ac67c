import { record } from '@data/records/record';

/** What an action item can be raised from. */
export class ActionItemSource extends record('action-item-source', {}, { abstract: true }) {}
