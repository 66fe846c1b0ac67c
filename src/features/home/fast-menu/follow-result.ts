import type { LinkTarget } from '@core/router/link-target';
import { Router } from '@core/router/router';
import type { Owner } from '@core/services/owner';
import { Page } from '@platform/page/page';
import { Native } from '@platform/shell/native';

/** Whether the keys ask for a new window, as they do on a link. */
export const asksForNewWindow = ({ metaKey, ctrlKey }: Pick<KeyboardEvent, 'metaKey' | 'ctrlKey'>) =>
  metaKey || ctrlKey;

/** Opens what the user has chosen in a search menu. The phone shell cannot open a new window. */
export function followResult(owner: Pick<Owner, 'use'>, link: LinkTarget, isInNewWindow: boolean): void {
  const router = owner.use(Router);
  const path = router.resolve(link)?.address;
  const { address } = owner.use(Page);

  if (isInNewWindow && path && !owner.use(Native).isNativeApp)
    owner.use(Page).openOutside(new URL(`#${path}`, address).href);
  else router.navigate(link);
}
