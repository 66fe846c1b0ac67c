import { ScreenLoadError } from '@core/router/load-screen';
import { useService } from '@core/services/use-service';
import type { FailureProps } from '@core/views/error-boundary';
import { Page } from '@platform/page/page';
import { FailureView } from '@ui/states/failure-view';

export function ScreenFailure({ error, retry }: FailureProps) {
  const page = useService(Page);

  // A browser remembers that a script failed to load, and a newer version may have removed it.
  return <FailureView error={error} retry={error instanceof ScreenLoadError ? () => page.reload() : retry} />;
}
