import { record } from '@data/records/record';

/** The purpose of a trip without a load. */
export class UnloadedSubject extends record('unloaded-subject', {}, { abstract: true }) {}
