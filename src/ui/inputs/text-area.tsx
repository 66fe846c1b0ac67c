import { cn } from '@ui/theme/cn';
import type { ComponentProps, ReactNode } from 'react';
import { CONTROL, controlBox } from './control-styles';
import { Field } from './field';
import type { InputProps } from './input-props';

export interface TextAreaProps extends InputProps<string> {
  placeholder?: string;
  /** The least number of lines. The area grows with its text. */
  rows?: number;
  takesFocus?: boolean;
  /** A bar inside the frame, above the text. */
  toolbar?: ReactNode;
  /** Further attributes of the text area element. */
  input?: ComponentProps<'textarea'>;
}

const TEXT_BLOCK = 'col-start-1 row-start-1 max-h-[60vh] px-2.5 py-2 wrap-anywhere whitespace-pre-wrap';

export function TextArea(props: TextAreaProps) {
  const { value, onChange, onCommit, placeholder, rows = 3, takesFocus, toolbar, input } = props;

  return (
    <Field {...props}>
      {(control) => (
        <div className={controlBox(props.size, 'flex-col items-stretch')}>
          {toolbar}
          {/* An invisible copy of the text lies in the same grid cell. It makes the cell as high as the text, so nothing has to
              be measured. */}
          <div
            data-text={`${value ?? ''} `}
            className="grid grid-cols-1 after:invisible after:col-start-1 after:row-start-1 after:max-h-[60vh] after:overflow-hidden after:px-2.5 after:py-2 after:wrap-anywhere after:whitespace-pre-wrap after:content-[attr(data-text)]"
          >
            <textarea
              {...control}
              {...{ rows, placeholder, autoFocus: takesFocus }}
              autoComplete="off"
              className={cn(CONTROL, TEXT_BLOCK, 'resize-none')}
              value={value ?? ''}
              onChange={(event) => onChange(event.target.value)}
              onBlur={() => onCommit?.()}
              {...input}
            />
          </div>
        </div>
      )}
    </Field>
  );
}
