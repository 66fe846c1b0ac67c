import { type Ref, useMemo } from 'react';
import { Button, type ButtonProps } from 'react-aria-components';
import { mergeRefs } from 'react-aria/mergeRefs';
import { leadIntoField } from '../focus/lead-into-field';
import { handsOnFocus } from '../focus/way-back';
import { Tooltip } from '../overlays/tooltip';
import type { Tone } from '../theme/tone';
import { type BtnLook, useBtnLook } from './btn-look';

export interface BtnProps
  extends BtnLook, Omit<ButtonProps, 'children' | 'className' | 'onClick' | 'onPress'> {
  onClick?: () => void;
  /** Colours the button, which then has the variant "soft". */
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
  ref,
  ...props
}: BtnProps) {
  const look = useBtnLook(
    { variant: variant ?? (tone && 'soft'), size, icon, iconEnd, children, className },
    props.isPending,
  );

  return (
    <Tooltip content={tooltip ?? (children ? undefined : props['aria-label'])}>
      <Button
        {...props}
        ref={useMemo(() => mergeRefs<HTMLButtonElement>(handsOnFocus, ref), [ref])}
        data-tone={tone}
        className={look.className}
        onPress={({ target, pointerType }) => {
          // Safari does not focus a clicked button, so a dialog could not return the focus to it. After a tap, the phone's
          // keyboard stays open.
          if (pointerType !== 'touch' && target instanceof HTMLElement) target.focus({ preventScroll: true });
          leadIntoField(target, icon === 'plus', () => onClick?.());
        }}
      >
        {look.content}
      </Button>
    </Tooltip>
  );
}
