import { useService } from '@core/services/use-service';
import { Container } from '@session/layout/container';
import { useMedia } from '@ui/layout/use-media';

/**
 * Returns whether the tab bar shows, which then holds the buttons that the title bar has no room for. Call this in an `observer`.
 */
export function useHasTabBar(): boolean {
  const { isTabBarVisible } = useService(Container);
  const { isXs, isSm } = useMedia();

  return isTabBarVisible && (isXs || isSm);
}
