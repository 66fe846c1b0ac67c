import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations, type Validations } from '@core/validation/validations';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { MaterialMixDesign } from '@records/materials/material-mix-design';
import type { MaterialType } from '@records/materials/material-type';
import { draftOf } from '@ui/forms/draft';
import { MixDraft } from './mix-draft';

export interface MixDesignProps {
  materialType: MaterialType;
  /** The design to edit. Without it, the form makes a new one. */
  design?: MaterialMixDesign;
}

export class MixDesignDraft extends draftOf(
  'material-mix-design',
  ['description', 'startAt', 'endAt', 'materialSiteIds'],
  {
    from: ({ design }: MixDesignProps) => design,
    defaults: () => ({ materialSiteIds: [] }),
  },
) {
  readonly isNew = !this.props.design;
  readonly mix = new MixDraft(this.props.design?.mix ?? []);
  private readonly initialMix = JSON.stringify(this.mix.value);

  readonly validations: Validations = validations(this, () => ({
    endAt: validates.inline(
      () => !this.startAt || !this.endAt || this.startAt < this.endAt || 'The end must be after the start.',
    ),
    mix: [
      validates.inline(() => this.mix.components.length > 0 || 'Add at least one component.'),
      validates.inline(
        () =>
          this.mix.components.every(({ quantity }) => quantity) ||
          'Every component needs a quantity above 0.',
      ),
    ],
  }));

  *save(): Flow {
    const { materialType, design = this.use(Store).create('material-mix-design', { materialType }) } =
      this.props;
    const mix = this.mix.value;

    yield* saveValidValues(
      design,
      {
        ...this.changesTo(design),
        ...(JSON.stringify(mix) !== this.initialMix && { mix }),
      },
      { meta: { material_mix_design: 'material_sites,can_delete' } },
    );
  }
}
