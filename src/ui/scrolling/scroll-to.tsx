import { useApp } from '@core/services/use-service';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { Page } from '@platform/page/page';
import { Btn, type BtnProps } from '../buttons/btn';
import { useTimeout } from '../motion/use-timeout';
import { type ScrollOptions, useScrollToElement } from './use-scroll-to-element';

interface ScrollToProps extends ScrollOptions, Omit<BtnProps, 'onClick'> {
  /** A selector that matches exactly one element. */
  target: string;
  /** Also scrolls by itself, shortly after the button appears. */
  scrollsOnRender?: boolean;
}

/** A button that scrolls to another part of the page. */
export function ScrollTo({ target, offset, duration, scrollsOnRender, ...props }: ScrollToProps) {
  const app = useApp();
  const scrollToElement = useScrollToElement();

  function scroll() {
    const [element, another] = document.querySelectorAll(target);

    if (element && !another) scrollToElement(element, { offset, duration });
    else
      app
        .use(ErrorReports)
        .warning(`Scroll-to: unable to scroll to ${target}. Location: ${app.use(Page).address}`);
  }

  useTimeout(scroll, scrollsOnRender ? 150 : null);

  return <Btn {...props} onClick={scroll} />;
}
