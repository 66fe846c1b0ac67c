import { useService } from '@core/services/use-service';
import { Container } from '@session/layout/container';
import { useMedia } from '@ui/layout/use-media';

/** Whether the tab bar shows, which then holds what the title bar has no room for. Call it in an `observer`. */
export function useHasTabBar(): boolean {
  const { isTabBarVisible } = useService(Container);
  const { isXs, isSm } = useMedia();

  return isTabBarVisible && (isXs || isSm);
}
