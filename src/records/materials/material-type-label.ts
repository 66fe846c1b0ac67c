import { string } from '@core/store/fields';
import { record } from '@data/records/record';

export class MaterialTypeLabel extends record('material-type-label', {
  name: string,
  fullyQualifiedName: string,
  displayName: string,
}) {}
