import { record } from '@data/records/record';

/** The record that tells why a truck made a trip without a load. */
export class UnloadedSubject extends record('unloaded-subject', {}, { abstract: true }) {}
