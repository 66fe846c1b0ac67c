import { useState } from 'react';

/** Lets a specimen of an input be tried out: `<TextInput {...useValue('')} />`. */
export function useValue<Value>(initial: Value) {
  const [value, onChange] = useState(initial);
  return { value, onChange };
}
