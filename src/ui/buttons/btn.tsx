import type { Ref } from 'react';
import { Button, type ButtonProps } from 'react-aria-components';
import { leadIntoField } from '../focus/lead-into-field';
import { handsOnFocus } from '../focus/way-back';
import { Tooltip } from '../overlays/tooltip';
import type { Tone } from '../theme/tone';
import { type BtnLook, useBtnLook } from './btn-look';

export interface BtnProps
  extends BtnLook, Omit<ButtonProps, 'children' | 'className' | 'onClick' | 'onPress'> {
  onClick?: () => void;
  /** Tints the button; implies the variant "soft". */
  tone?: Tone;
  /** A button that shows only an icon has its `aria-label` as tooltip. */
  tooltip?: string;
  ref?: Ref<HTMLButtonElement>;
}

export function Btn({
  variant,
  size,
  icon,
  iconEnd,
  children,
  className,
  tone,
  tooltip,
  onClick,
  ...props
}: BtnProps) {
  const look = useBtnLook(
    { variant: variant ?? (tone && 'soft'), size, icon, iconEnd, children, className },
    props.isPending,
  );

  return (
    <Tooltip content={tooltip ?? (children ? undefined : props['aria-label'])}>
      <Button
        ref={handsOnFocus}
        {...props}
        data-tone={tone}
        className={look.className}
        onPress={({ target }) => {
          // Safari focuses no button that is clicked, and the focus could not come back to it.
          if (target instanceof HTMLElement) target.focus({ preventScroll: true });

          if (icon === 'plus') leadIntoField(() => onClick?.());
          else onClick?.();
        }}
      >
        {look.content}
      </Button>
    </Tooltip>
  );
}
