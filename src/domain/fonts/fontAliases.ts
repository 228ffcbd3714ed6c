import { CustomFont } from "./CustomFont.ts";
import type { FontNames } from "./FontNames.ts";

/** The names by which a document may ask for the whole face, whatever the weight. */
export function fontFamilyAliases(names: FontNames): Set<string> {
  const displayName =
    names.family && names.instances.length === 0
      ? CustomFont.displayName({ familyName: names.family, styleName: names.styleName })
      : undefined;
  const aliases = [names.family, names.fullName, names.postScriptName, displayName];
  return new Set(aliases.filter((alias): alias is string => Boolean(alias)));
}

/** The names by which a document may ask for one named instance, with the weight that each pins. */
export function fontInstanceAliases(names: FontNames): Map<string, number> {
  const familyAliases = fontFamilyAliases(names);
  const aliases = new Map<string, number>();
  for (const instance of names.instances) {
    for (const alias of [instance.displayName, instance.postScriptName]) {
      if (alias && !familyAliases.has(alias)) aliases.set(alias, instance.weight);
    }
  }
  return aliases;
}

/** Every name by which a document may ask for the face. */
export function fontAliases(names: FontNames): Set<string> {
  return new Set([...fontFamilyAliases(names), ...fontInstanceAliases(names).keys()]);
}
