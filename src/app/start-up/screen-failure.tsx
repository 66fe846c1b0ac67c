import { isOutage } from '@core/errors/server-error';
import { ScreenLoadError } from '@core/router/load-screen';
import { useService } from '@core/services/use-service';
import type { FailureProps } from '@core/views/error-boundary';
import { Page } from '@platform/page/page';
import { FailureView } from '@ui/states/failure-view';
import { useEffect, useEffectEvent } from 'react';

const TRY_AGAIN_MS = 60_000;

export function ScreenFailure({ error, retry }: FailureProps) {
  const page = useService(Page);
  const tryAgain = useEffectEvent(retry);

  // Nobody presses the button of a screen on a wall.
  useEffect(() => {
    if (error instanceof ScreenLoadError || !isOutage(error)) return undefined;

    const timer = setInterval(() => tryAgain(), TRY_AGAIN_MS);
    return () => clearInterval(timer);
  }, [error]);

  // A browser remembers that a script failed to load, and a newer version may have removed it.
  return <FailureView error={error} retry={error instanceof ScreenLoadError ? () => page.reload() : retry} />;
}
