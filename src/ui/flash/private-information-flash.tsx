import { useService } from '@core/services/use-service';
import { Masking } from '@data/masking/masking';
import type { Flash } from '@platform/flash/flash';
import { Btn } from '../buttons/btn';
import { StyledFlash } from './styled-flash';

/** Reminds the user that the names on the screen are made up for a demonstration. It has one line, because it stays. */
export function PrivateInformationFlash({ flash }: { flash: Flash }) {
  const { toggleCircusMode } = useService(Masking);

  return (
    <StyledFlash flash={flash} icon="eye-slash" className="items-center border bg-success-soft py-1 text-ink">
      <div className="flex items-center gap-2">
        <span className="min-w-0 grow">{flash.message || 'Private information is hidden.'}</span>
        <Btn size="sm" variant="ghost" className="shrink-0 focus-inset" onClick={toggleCircusMode}>
          Show<span className="sr-only"> private information</span>
        </Btn>
      </div>
    </StyledFlash>
  );
}
