import { errorObjectsOf } from '@core/errors/server-error';
import { ScreenLoadError } from '@core/router/load-screen';
import { useService } from '@core/services/use-service';
import type { FailureProps } from '@core/views/error-boundary';
import { Page } from '@platform/page/page';
import { Btn } from '@ui/buttons/btn';

export function ScreenFailure({ error, retry }: FailureProps) {
  const page = useService(Page);

  // A browser remembers that a script failed to load, and a newer version may have removed it.
  const tryAgain = error instanceof ScreenLoadError ? () => page.reload() : retry;

  return (
    <div role="alert" className="mx-auto w-full max-w-3xl p-4">
      <p>{errorObjectsOf(error)[0]?.detail}</p>
      <Btn onClick={tryAgain}>Try again</Btn>
    </div>
  );
}
