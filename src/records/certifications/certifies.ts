import { record } from '@data/records/record';

/** An organization that can hold certifications. */
export class Certifies extends record('certifies', {}, { abstract: true }) {}
