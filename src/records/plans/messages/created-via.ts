import { record } from '@data/records/record';

/** The record through which a subscription to a plan came about. */
export class CreatedVia extends record('created-via', {}, { abstract: true }) {}
