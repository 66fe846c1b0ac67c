import { record } from '@data/records/record';

/** A record that an incident can be about. */
export class Subject extends record('subject', {}, { abstract: true }) {}
