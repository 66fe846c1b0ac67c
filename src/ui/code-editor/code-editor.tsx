import { defaultKeymap, history, historyKeymap } from '@codemirror/commands';
import {
  bracketMatching,
  HighlightStyle,
  indentOnInput,
  StreamLanguage,
  type StreamParser,
  syntaxHighlighting,
} from '@codemirror/language';
import { javascript } from '@codemirror/legacy-modes/mode/javascript';
import { Compartment } from '@codemirror/state';
import { EditorView, highlightActiveLine, keymap, lineNumbers } from '@codemirror/view';
import { tags } from '@lezer/highlight';
import { controlBox } from '@ui/inputs/control-styles';
import { type ControlAttributes, Field } from '@ui/inputs/field';
import type { InputProps } from '@ui/inputs/input-props';
import { useEffect, useEffectEvent, useRef, useState } from 'react';

const inked = (hue: string) => `color-mix(in oklab, var(--${hue}) 65%, var(--color-ink))`;

const HIGHLIGHTING = HighlightStyle.define([
  { tag: tags.keyword, color: inked('purple') },
  { tag: tags.string, color: inked('green') },
  { tag: [tags.number, tags.atom], color: inked('orange') },
  { tag: tags.comment, color: 'var(--color-ink-subtle)' },
]);

const THEME = EditorView.theme({
  '&': { width: '100%' },
  '&.cm-focused': { outline: 'none' },
  '.cm-scroller': { maxHeight: '55dvh' },
  '.cm-content, .cm-gutter': { minHeight: '16rem' },
  '.cm-content': { caretColor: 'var(--color-ink)', outline: 'none' },
  '.cm-gutters': { background: 'var(--color-sunken)', color: 'var(--color-ink-subtle)', border: 'none' },
  '.cm-activeLine': { background: 'var(--color-hover)' },
});

interface Props extends InputProps<string> {
  /** By default JavaScript. Null stands for plain text. */
  language?: StreamParser<unknown> | null;
}

/** An input for code, which it never runs. It is large, so import it lazily. Tab leaves it, as any other field. */
export function CodeEditor({ language = javascript, ...props }: Props) {
  return (
    <Field {...props}>
      {(control) => <Editor {...{ control, language }} text={props.value ?? ''} onChange={props.onChange} />}
    </Field>
  );
}

interface EditorProps {
  control: ControlAttributes;
  language: StreamParser<unknown> | null;
  text: string;
  onChange: (text: string) => void;
}

function Editor({ control, language, text, onChange }: EditorProps) {
  const box = useRef<HTMLDivElement>(null);
  const view = useRef<EditorView>(null);
  const [settings] = useState(() => new Compartment());
  const report = useEffectEvent(onChange);
  const firstText = useEffectEvent(() => text);

  useEffect(() => {
    const editor = new EditorView({
      parent: box.current ?? undefined,
      doc: firstText(),
      extensions: [
        [lineNumbers(), highlightActiveLine(), bracketMatching(), indentOnInput(), history()],
        [language ? StreamLanguage.define(language) : [], syntaxHighlighting(HIGHLIGHTING)],
        [THEME, EditorView.lineWrapping],
        keymap.of([...defaultKeymap, ...historyKeymap]),
        settings.of([]),
        EditorView.updateListener.of(({ docChanged, state }) => docChanged && report(state.doc.toString())),
      ],
    });

    view.current = editor;
    return () => editor.destroy();
  }, [language, settings]);

  useEffect(() => {
    const editor = view.current;
    if (!editor || editor.state.toText(text).eq(editor.state.doc)) return;

    editor.dispatch({ changes: { from: 0, to: editor.state.doc.length, insert: text } });
  }, [text]);

  useEffect(() => {
    const { disabled, name: _name, ...attributes } = control;
    const given = Object.entries(attributes).flatMap(([key, value]) =>
      value ? [[key, String(value)] as const] : [],
    );

    view.current?.dispatch({
      effects: settings.reconfigure([
        EditorView.editable.of(!disabled),
        EditorView.contentAttributes.of({ ...Object.fromEntries(given), tabindex: '0' }),
      ]),
    });
  }, [control, settings]);

  return <div ref={box} className={controlBox('base', 'overflow-clip text-[0.8125rem]')} />;
}
