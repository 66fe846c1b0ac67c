import { record } from '@data/records/record';

/** A record that a message can be about. */
export class CommunicationSubject extends record('communication-subject', {}, { abstract: true }) {}
