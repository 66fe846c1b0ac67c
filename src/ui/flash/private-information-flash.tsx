import { useService } from '@core/services/use-service';
import type { Flash } from '@platform/flash/flash';
import { Page } from '@platform/page/page';
import { LocalSettings } from '@platform/storage/local-settings';
import { Btn } from '../buttons/btn';
import { StyledFlash } from './styled-flash';

/** Reminds whoever is giving a demonstration that the names on screen are made up. */
export function PrivateInformationFlash({ flash }: { flash: Flash }) {
  const settings = useService(LocalSettings);
  const page = useService(Page);

  // Names are replaced as records arrive, so only a fresh start brings the real ones back.
  function toggleCircusMode() {
    settings.toggleSetting(null, 'isHidingPrivateInformation');
    page.reload();
  }

  return (
    <StyledFlash
      flash={flash}
      icon="eye-slash"
      className="max-w-none border bg-success-soft text-ink"
      actions={<Btn onClick={toggleCircusMode}>Show private information</Btn>}
    >
      {flash.message || 'Private information is hidden.'}
    </StyledFlash>
  );
}
