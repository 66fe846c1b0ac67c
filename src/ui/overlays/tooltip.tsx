import { useOverlayTranslation } from '@platform/translation/translated';
import { type ReactNode, useState } from 'react';
import {
  Tooltip as AriaTooltip,
  type TooltipProps as AriaTooltipProps,
  TooltipTrigger,
} from 'react-aria-components';
import { useTimeout } from '../motion/use-timeout';

const AUTO_HIDE_MS = 10_000;

interface TooltipProps {
  /** Without a text, there is no tooltip. */
  content: ReactNode;
  placement?: AriaTooltipProps['placement'];
  /** The button or link that the tooltip explains. For plain text, use a `PopoverPanel`, which also opens on a touch screen. */
  children: ReactNode;
}

export function Tooltip({ content, ...props }: TooltipProps) {
  return content ? <AutoHideTooltip content={content} {...props} /> : props.children;
}

function AutoHideTooltip({ content, placement, children }: TooltipProps) {
  const [isOpen, setIsOpen] = useState(false);
  const translation = useOverlayTranslation();
  useTimeout(() => setIsOpen(false), isOpen ? AUTO_HIDE_MS : null);

  return (
    <TooltipTrigger isOpen={isOpen} onOpenChange={setIsOpen} delay={500} closeDelay={100}>
      {children}
      <AriaTooltip
        ref={translation}
        placement={placement}
        offset={6}
        className="max-w-64 rounded-md bg-ink px-2 py-1 text-xs font-medium text-canvas shadow-overlay data-entering:animate-fade-in print:hidden"
      >
        {content}
      </AriaTooltip>
    </TooltipTrigger>
  );
}
