import { BtnGrp } from '@ui/buttons/btn-grp';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { ShiftProps } from '../frame/shift';
import { TractorSwapDialog } from '../inline-editors/tractor-swap-dialog';
import { ChooseDriverDialog, ChooseTrailerDialog } from './choose-dialogs';

const RESOURCES = [
  { value: 'driver', label: 'Driver' },
  { value: 'trailer', label: 'Trailer' },
  { value: 'tractor', label: 'Tractor' },
] as const;

type Resource = (typeof RESOURCES)[number]['value'];

/** Changes the driver, the trailer or the tractor of a working shift, one at a time. */
export const AssignmentResourcePicker = observer(function AssignmentResourcePicker({
  shift,
  afterSave,
}: ShiftProps & { afterSave?: () => void }) {
  const [selected, setSelected] = useState<Resource | null>(null);
  const dialog = { shift, onClose: () => setSelected(null) };

  return (
    <>
      <BtnGrp
        aria-label="Change"
        size="sm"
        enableUnselection
        options={RESOURCES}
        selected={selected}
        onSelect={setSelected}
      />
      {selected === 'driver' && <ChooseDriverDialog {...dialog} afterSave={afterSave} />}
      {selected === 'trailer' && <ChooseTrailerDialog {...dialog} afterSave={afterSave} />}
      {selected === 'tractor' && <TractorSwapDialog {...dialog} onComplete={afterSave} />}
    </>
  );
});
