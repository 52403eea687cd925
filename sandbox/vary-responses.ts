import { createMiddleware } from 'hono/factory';

import { isNumericId, withNumbers } from '../src/app/core/requests/responses';

const figureName = /(amount|balance|fee|rate)(from|to)?$/i;

/**
 * Responses omit empty `items`, and write figures as text, except in every second entry of a list. A record's own id is
 * always text, and ids of other records are numbers. Fields without a value are `null`, and all rows of a list have the same
 * fields. Requests may use either form.
 */
export const varyResponses = createMiddleware((c, next) => {
  const { json } = c;
  c.json = ((data: unknown, ...rest: []) => json(withTextFigures(data) as object, ...rest)) as typeof json;
  const read = c.req.json.bind(c.req);
  c.req.json = async () => withNumbers(await read(), isNumericId);
  return next();
});

const isRecord = (value: unknown): value is object => !!value && Object.getPrototypeOf(value) === Object.prototype;

export function withTextFigures(data: unknown, isText = true): unknown {
  if (Array.isArray(data)) {
    const fields = Object.fromEntries(
      data.filter(isRecord).flatMap((row) => Object.keys(row).map((name) => [name, undefined])),
    );
    return data.map((row, index) => withTextFigures(isRecord(row) ? { ...fields, ...row } : row, index % 2 === 0));
  }
  if (!isRecord(data)) return data;
  const fields = Object.entries(data).filter(([name, value]) => name !== 'items' || value?.length !== 0);
  return Object.fromEntries(fields.map(([name, value]) => [name, fieldValue(name, value, isText)]));
}

function fieldValue(name: string, value: unknown, isText: boolean): unknown {
  if (value === undefined) return null;
  if (typeof value === 'number' && (name === 'id' || (isText && figureName.test(name)))) return `${value}`;
  if (typeof value === 'string' && name !== 'id' && isNumericId(name, value)) return Number(value);
  return withTextFigures(value, isText);
}
