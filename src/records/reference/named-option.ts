import { string } from '@core/store/fields';
import { record } from '@data/records/record';

export class NamedOption extends record('named-option', { name: string }) {
  get label() {
    return this.name;
  }
}
