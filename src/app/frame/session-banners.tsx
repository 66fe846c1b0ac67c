import { useService } from '@core/services/use-service';
import { Masking } from '@data/masking/masking';
import { joinPresent } from '@lib/text/join';
import { FlashMessages } from '@platform/flash/flash-messages';
import { asNamed } from '@platform/translation/translated';
import { Masquerade } from '@session/user/masquerade';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { BtnWell } from '@ui/buttons/btn-well';
import { PrivateInformationFlash } from '@ui/flash/private-information-flash';
import { Icon, type IconSource } from '@ui/icons/icon';
import type { Tone } from '@ui/theme/tone';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect } from 'react';

/** Reminds administrators that they act as another user, or as a non-administrator, and lets them go back. */
export const SessionBanners = observer(function SessionBanners() {
  const sessionUser = useService(SessionUser);
  const { exitMasqueradeModeTask: exitTask } = useService(Masquerade);
  usePrivateInformationNotice();

  return (
    <>
      {sessionUser.isMasquerading && !sessionUser.isHidingMasqueradingIcon && (
        <Banner
          tone="yellow"
          icon="mask"
          text={sessionUser.masqueradeName ? 'Masquerading as' : 'Masquerading as another user'}
          name={sessionUser.masqueradeName}
        >
          <Btn variant="ghost" onClick={sessionUser.toggleMasqueradeIcon}>
            Hide
          </Btn>
          <Btn isPending={exitTask.isRunning} onClick={exitTask.start}>
            Stop masquerading
          </Btn>
        </Banner>
      )}

      {sessionUser.isShowingAsNonAdmin && (
        <Banner tone="blue" icon="eye" text="Shown as a non-administrator">
          <Btn onClick={sessionUser.toggleIsShowingAsNonAdmin}>Show as administrator</Btn>
        </Banner>
      )}
    </>
  );
});

function Banner({
  tone,
  icon,
  text,
  name,
  children,
}: {
  tone: Tone;
  icon: IconSource;
  text: string;
  name?: string | null;
  children: ReactNode;
}) {
  return (
    <section
      aria-label={joinPresent([text, name], ' ')}
      data-tone={tone}
      className="flex flex-wrap items-center gap-x-4 gap-y-1 border-b border-tone-line bg-tone-soft px-4 py-1.5 print:hidden"
    >
      <p className="flex min-w-0 grow items-center gap-2.5 text-[0.8125rem] font-medium text-tone-ink">
        <Icon name={icon} />
        <span className="line-clamp-2 min-w-0 wrap-anywhere">
          {text} {asNamed(name)}
        </span>
      </p>
      <BtnWell size="sm">{children}</BtnWell>
    </section>
  );
}

function usePrivateInformationNotice(): void {
  const flashMessages = useService(FlashMessages);
  const isHiding = useService(Masking).isOn;

  useEffect(() => {
    if (!isHiding) return undefined;

    return flashMessages.add({ type: 'success', message: '', sticky: true, view: PrivateInformationFlash })
      .exitMessage;
  }, [flashMessages, isHiding]);
}
