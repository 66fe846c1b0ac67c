import type { RouteName } from '@core/router/route-name';
import { useService } from '@core/services/use-service';
import { errorSentence } from '@lib/labels/error-sentence';
import type { Flash } from '@platform/flash/flash';
import type { ReactNode } from 'react';
import { Btn } from '../buttons/btn';
import { BtnLinkTo } from '../buttons/btn-link-to';
import { BtnWell } from '../buttons/btn-well';
import { ErrorDetails } from '../errors/error-details';
import { Icon, type IconSource } from '../icons/icon';
import { Spinner } from '../loading/spinner';
import { cn } from '../theme/cn';
import type { Tone } from '../theme/tone';

const LOOKS = new Map<string, { tone: Tone; icon: IconSource }>([
  ['info', { tone: 'blue', icon: 'circle-info' }],
  ['love', { tone: 'pink', icon: 'heart' }],
  ['success', { tone: 'green', icon: 'check-circle' }],
  ['warning', { tone: 'yellow', icon: 'exclamation-triangle' }],
  ['error', { tone: 'red', icon: 'exclamation-circle' }],
]);

interface StyledFlashProps<Data> {
  flash: Flash<Data>;
  icon?: IconSource;
  /** Further buttons, besides those of the notice itself. */
  actions?: ReactNode;
  className?: string;
  /** Replaces the notice's message. */
  children?: ReactNode;
}

/** Shows an ordinary notice in the colour of its type. If a notice has its own `view`, build that on this component. */
export function StyledFlash<Data>({ flash, icon, actions, className, children }: StyledFlashProps<Data>) {
  const { label, route, params, query, linkLabel = 'View', btnText, action } = flash.options;
  const look = LOOKS.get(flash.type);

  // Errors and warnings often quote the server.
  const message = ['error', 'warning'].includes(flash.type) ? errorSentence(flash.message) : flash.message;

  const details = useService(ErrorDetails);

  function act() {
    action?.();
    flash.exitMessage();
  }

  return (
    <div
      data-tone={look?.tone}
      className={cn(
        'mx-auto flex w-full max-w-md items-start gap-2.5 rounded-card py-3 pr-2 pl-3.5 shadow-overlay',
        look ? 'bg-tone text-on-tone' : 'border bg-raised text-ink',
        className,
      )}
    >
      {flash.type === 'active' ? (
        <Spinner className="mt-0.5" />
      ) : (
        <Icon name={icon ?? look?.icon ?? 'bell'} className="mt-0.5" />
      )}

      <div className="min-w-0 grow wrap-break-word">
        {label && <p className="font-semibold">{label}</p>}
        <div className={cn('max-h-[50vh] overflow-y-auto whitespace-pre-line', !label && 'font-medium')}>
          {children ?? message}
          {details.of({ detail: flash.message })}
        </div>

        <BtnWell size="sm" variant="outline" className="mt-2.5">
          {route && (
            <BtnLinkTo to={route as RouteName} params={params} query={query} onClick={flash.exitMessage}>
              {linkLabel}
            </BtnLinkTo>
          )}
          {action && <Btn onClick={act}>{btnText ?? 'OK'}</Btn>}
          {actions}
        </BtnWell>
      </div>

      <Btn
        variant="ghost"
        size="sm"
        icon="times"
        aria-label="Close notice"
        tooltip=""
        className="-my-1 text-current outline-current hover:bg-current/15 hover:text-current touch:-my-3"
        onClick={flash.close}
      />
    </div>
  );
}
