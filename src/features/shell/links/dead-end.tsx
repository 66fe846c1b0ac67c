import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import { Btn } from '@ui/buttons/btn';
import { CARD_SURFACE } from '@ui/cards/card-surface';
import { EmptyState } from '@ui/states/empty-state';

/** Says that a link did not work, and offers other pages. */
export function DeadEnd({ title }: { title: string }) {
  const router = useService(Router);

  return (
    <EmptyState
      icon="search"
      title={title}
      description="The link may be incomplete, or the page may have moved."
      className={CARD_SURFACE}
      action={
        <>
          <Btn onClick={() => router.back()}>Go back</Btn>
          <Btn variant="primary" onClick={() => router.transitionTo('now')}>
            Go home
          </Btn>
        </>
      }
    />
  );
}
