import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import type { DeveloperTruckerCertification } from '@records/developers/developer-trucker-certification';
import type { DeveloperTruckerCertificationMultiplier } from '@records/developers/developer-trucker-certification-multiplier';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { formatMultiplier } from './format-multiplier';
import { trailerChoices } from './trailer-choices';

const MULTIPLIER_OPTIONS = Array.from({ length: 101 }, (_, hundredths) => hundredths / 100).map((value) => ({
  value,
  label: formatMultiplier(value),
}));

interface Props {
  certification: DeveloperTruckerCertification;
  /** The multiplier to edit. If it is left out, the dialog adds one. */
  multiplier?: DeveloperTruckerCertificationMultiplier;
  onClose: () => void;
}

export const MultiplierDialog = observer(function MultiplierDialog(props: Props) {
  const { certification, multiplier, onClose } = props;
  const store = useService(Store);

  const form = useForm({
    model: useFormValues({ trailerId: multiplier?.trailerId, multiplier: multiplier?.multiplier }),
    isNew: !multiplier,
    rules: () => ({ trailerId: validates.presence(), multiplier: validates.presence() }),
    submit: (values) =>
      saveValues(
        multiplier ??
          store.create('developer-trucker-certification-multiplier', {
            developerTruckerCertification: certification,
          }),
        editsOf(values, multiplier),
        {
          include: 'trailer',
          meta: { developer_trucker_certification_multiplier: 'current_user_can_destroy' },
        },
      ),
    afterSubmit: onClose,
  });

  const trailers = trailerChoices(
    uniq(compact([multiplier?.trailer, ...(certification.trucker?.trailers ?? [])])),
    certification.multipliers.filter((other) => other !== multiplier && !other.isNew),
  );

  return (
    <FormDialog
      form={form}
      title={multiplier ? 'Edit Multiplier' : 'New Multiplier'}
      size="sm"
      errorHeading="Error Saving"
      onClose={onClose}
    >
      <Select
        {...form.field('trailerId', { label: 'Trailer' })}
        options={idOptions(trailers, 'number')}
        selectedLabel={multiplier?.trailer?.number}
        emptyText="No trailer in service is left."
      />
      <Select {...form.field('multiplier')} options={MULTIPLIER_OPTIONS} />
    </FormDialog>
  );
});
