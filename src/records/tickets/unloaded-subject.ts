import { record } from '@data/records/record';

/** What a trip that carries no load is made for. */
export class UnloadedSubject extends record('unloaded-subject', {}, { abstract: true }) {}
