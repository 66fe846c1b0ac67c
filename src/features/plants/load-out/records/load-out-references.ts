import { lazy } from '@core/reactive/lazy';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { lightCopies, lightCopy } from '@data/records/record';
import { materialTypeTree } from '@records/materials/material-type-tree';

const RATE = 'material-load-out-rate';
const ASPHALT = 'Asphalt Mixture';

export class LoadOutMaterialType extends lightCopy(RATE, 'material-type', [
  'displayName',
  'fullyQualifiedName',
  'baseQualifiedName',
  'startSiteType',
  'externalMaterialTypeId',
  'parentMaterialType',
  'isArchived',
]) {
  @lazy get getParentMaterialTypeTreeTask(): Task<LoadOutMaterialType[]> {
    return task(this as LoadOutMaterialType, function* (): Flow<LoadOutMaterialType[]> {
      return yield* materialTypeTree(this);
    });
  }

  get isAsphalt(): boolean {
    return this.baseQualifiedName === ASPHALT;
  }

  /** The type's own name. Without one, this is its path without the base material: "Surface" for "Asphalt:Surface". */
  get shortNameForPlantView(): string {
    const { displayName, fullyQualifiedName, baseQualifiedName } = this;
    if ((displayName ?? '') !== (fullyQualifiedName ?? '')) return displayName ?? '';
    if (!baseQualifiedName || baseQualifiedName === fullyQualifiedName) return fullyQualifiedName ?? '';

    return (fullyQualifiedName ?? '').replace(`${baseQualifiedName}:`, () => '');
  }
}

export class LoadOutMaterialSite extends lightCopy(
  RATE,
  'material-site',
  ['name', 'addressTimeZoneId'],
  {},
  { is: ['start-site'] },
) {}

export class LoadOutJobSite extends lightCopy(RATE, 'job-site', ['name'], {}, { is: ['start-site'] }) {}

export const PlainCopies = lightCopies(RATE, {
  'unit-of-measure': ['name', 'abbreviation'],
  customer: ['companyName', 'broker', 'defaultContractor'],
  user: ['name'],
  'cost-code': ['code'],
  'quality-control-classification': ['name'],
  broker: [],
  contractor: ['name'],
  job: [],
  'job-production-plan-material-site': ['materialSite'],
});
