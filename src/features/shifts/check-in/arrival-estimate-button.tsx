import { Btn } from '@ui/buttons/btn';
import type { BtnLook } from '@ui/buttons/btn-look';
import { FormDialog } from '@ui/forms/form-dialog';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import {
  ArrivalEstimateFields,
  type ArrivalEstimateProps,
  useArrivalEstimate,
} from './arrival-estimate-form';

export function ArrivalEstimateButton({ shift, afterSave, ...look }: ArrivalEstimateProps & BtnLook) {
  const [isOpen, setIsOpen] = useState(false);

  return (
    <>
      <Btn icon="clock" {...look} onClick={() => setIsOpen(true)}>
        Estimate Arrival
      </Btn>
      {isOpen && <ArrivalEstimateDialog {...{ shift, afterSave }} onClose={() => setIsOpen(false)} />}
    </>
  );
}

const ArrivalEstimateDialog = observer(function ArrivalEstimateDialog({
  onClose,
  ...props
}: ArrivalEstimateProps & { onClose: () => void }) {
  const form = useArrivalEstimate(props, onClose);

  return (
    <FormDialog
      form={form}
      title="Estimate Arrival"
      description="When will the truck reach its start site?"
      submitLabel="Send"
      onClose={onClose}
    >
      <ArrivalEstimateFields form={form} shift={props.shift} />
    </FormDialog>
  );
});
