import { useService } from '@core/services/use-service';
import { TitleBar, type TitleBarProperties } from '@session/layout/title-bar';
import { useLayoutEffect } from 'react';

/** Sets the texts of the title bar while this component is on the page. It draws nothing. */
export function SetTitleBar(properties: TitleBarProperties): null {
  const titleBar = useService(TitleBar);

  useLayoutEffect(() => {
    titleBar.resetProperties(properties);

    // Otherwise, the title bar's action would change a record that is no longer on the screen.
    return () => {
      if (titleBar.properties === properties) titleBar.resetProperties();
    };
  }, [titleBar, properties]);

  return null;
}
