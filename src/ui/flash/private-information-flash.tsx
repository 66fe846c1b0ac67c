import { useService } from '@core/services/use-service';
import { Masking } from '@data/masking/masking';
import type { Flash } from '@platform/flash/flash';
import { Btn } from '../buttons/btn';
import { StyledFlash } from './styled-flash';

/** Reminds whoever is giving a demonstration that the names on screen are made up. */
export function PrivateInformationFlash({ flash }: { flash: Flash }) {
  const { toggleCircusMode } = useService(Masking);

  return (
    <StyledFlash
      flash={flash}
      icon="eye-slash"
      className="border bg-success-soft text-ink"
      actions={<Btn onClick={toggleCircusMode}>Show private information</Btn>}
    >
      {flash.message || 'Private information is hidden.'}
    </StyledFlash>
  );
}
