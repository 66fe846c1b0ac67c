import { record } from '@data/records/record';
import { Incident } from './incident';

export class EfficiencyIncident extends record('efficiency-incident', {}, { extends: Incident }) {}
