import { useService } from '@core/services/use-service';
import { useLayoutEffect } from 'react';
import { TitleBar, type TitleBarProperties } from './title-bar';

/**
 * Draws nothing: tells the title bar what to say for as long as it is shown.
 * @public
 */
export function SetTitleBar(properties: TitleBarProperties): null {
  const titleBar = useService(TitleBar);

  useLayoutEffect(() => {
    titleBar.resetProperties(properties);

    // Left behind, its action would act on a record that is no longer on screen.
    return () => {
      if (titleBar.properties === properties) titleBar.resetProperties();
    };
  }, [titleBar, properties]);

  return null;
}
