import { meta } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

const FOLDER = 'material-transaction.inspectable-summaries';

/** The light copy of a supplier whose loads are inspected. */
export class InspectedSupplier extends lightCopy(FOLDER, 'material-supplier', [], {
  meta: meta<{ logo_svg: string }>(),
}) {
  get logoSvg(): Maybe<string> {
    return this.meta.logo_svg;
  }
}

export class InspectedMaterial extends lightCopy(FOLDER, 'material-type', ['materialSupplier']) {}
