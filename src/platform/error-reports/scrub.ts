const HIDDEN = '[hidden]';
const MAX_DEPTH = 10;

const SECRET_NAME =
  '[\\w-]*(?:token|password|secret|authorization|signature|api[_-]?key|(?:login|redemption)[_-]?code)';
const SECRET_KEY = new RegExp(`(?:^|\\[)${SECRET_NAME}\\]?$`, 'i');

const SECRETS_IN_TEXT = [
  new RegExp(`([?&](?:${SECRET_NAME}|code|key|appid)=)[^&#\\s"]+`, 'gi'),
  new RegExp(`((?:\\[|%5B)${SECRET_NAME}(?:\\]|%5D)=)[^&#\\s"]+`, 'gi'),
  new RegExp(`("(?:${SECRET_NAME}|code)"\\s*:\\s*")[^"]+`, 'gi'),
  /(bearer\s+)[^\s"]+/gi,
];

/** Returns a copy that is safe to send: without tokens, login codes and circular references. */
export function scrub<Value>(value: Value, accessToken: string | null): Value {
  function scrubText(text: string): string {
    const withoutToken = accessToken ? text.replaceAll(accessToken, HIDDEN) : text;
    return SECRETS_IN_TEXT.reduce((rest, pattern) => rest.replaceAll(pattern, `$1${HIDDEN}`), withoutToken);
  }

  function scrubFields(fields: object, parents: readonly object[]) {
    return Object.fromEntries(
      Object.entries(fields).map(([key, field]) => [
        key,
        isSecret(key, field) ? HIDDEN : visit(field, [...parents, fields]),
      ]),
    );
  }

  function visit(node: unknown, parents: readonly object[]): unknown {
    if (typeof node === 'string') return scrubText(node);
    if (typeof node !== 'object' || node === null || node instanceof Date) return node;
    if (parents.includes(node) || parents.length > MAX_DEPTH) return '[left out]';
    if (Array.isArray(node)) return node.map((item) => visit(item, [...parents, node]));

    if (node instanceof Error) {
      const copy = Object.assign(new Error(scrubText(node.message)), scrubFields(node, parents));
      return Object.assign(copy, { name: node.name, stack: node.stack && scrubText(node.stack) });
    }

    // A record or a service refers to the whole application, so only describe it.
    return isPlain(node) ? scrubFields(node, parents) : describeInstance(node);
  }

  return visit(value, []) as Value;
}

/** "code" can also be an error code, which should stay. A login code has four or more digits. */
function isSecret(key: string, value: unknown): boolean {
  return SECRET_KEY.test(key) || (key === 'code' && /^\d{4,}$/.test(String(value)));
}

function isPlain(value: object): boolean {
  const prototype: unknown = Object.getPrototypeOf(value);
  return prototype === Object.prototype || prototype === null;
}

function describeInstance(instance: object): string {
  const id = 'id' in instance && typeof instance.id === 'string' ? ` ${instance.id}` : '';
  return `[${instance.constructor.name}${id}]`;
}
