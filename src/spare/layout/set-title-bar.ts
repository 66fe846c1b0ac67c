import { useService } from '@core/services/use-service';
import { TitleBar, type TitleBarProperties } from '@session/layout/title-bar';
import { useLayoutEffect } from 'react';

/** Draws nothing: tells the title bar what to say for as long as it is shown. */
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
