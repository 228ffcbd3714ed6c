/** Screenshots by letters for tests of the sync: equal letters stand for equal bytes. */
import type { ASCUploadTarget } from "#domain/appStoreConnect/ASCUploadTarget.ts";
import type { ASCLocalScreenshot } from "#domain/appStoreConnect/screenshotSync/ASCLocalScreenshot.ts";
import type { ASCRemoteScreenshot } from "#domain/appStoreConnect/screenshotSync/ASCRemoteScreenshot.ts";
import { Wording } from "#domain/core/Wording.ts";

/** A row of 6.9-inch iPhones for the English page of version 2.0. */
export function uploadTarget(fields: Partial<ASCUploadTarget> = {}): ASCUploadTarget {
  // The given fields replace whole values, so a test that passes `localizations` gets only its
  // own.
  return {
    versionId: "version",
    versionLabel: Wording.name("iOS · Version 2.0"),
    parentKind: "versionLocalization",
    rowId: "row",
    rowLabel: "Phones",
    rowSize: { width: 1320, height: 2868 },
    templateCount: 2,
    displayType: "APP_IPHONE_69",
    localizations: [{ id: "english", label: "en-US", localeCode: "en" }],
    ...fields,
  };
}

/**
 * "AB" gives ids "0-A" and "1-B", files "01_Phones_en.png" and "02_Phones_en.png", and checksums
 * "a" and "b".
 */
export function localScreenshots(letters: string): ASCLocalScreenshot[] {
  return [...letters].map((letter, index) => ({
    id: `${index}-${letter}`,
    index,
    fileName: `0${index + 1}_Phones_en.png`,
    file: { id: `${index}-${letter}`, fileSize: 100, md5: letter.toLowerCase() },
    checksum: letter.toLowerCase(),
    width: 1320,
    height: 2868,
  }));
}

/**
 * The id tells the position and the file name tells the letter. Checksums are made as in
 * `localScreenshots`, so "A" here matches "A" there, and "a" does too, since both are put in lower
 * case.
 */
export function remoteScreenshots(letters: string): ASCRemoteScreenshot[] {
  return [...letters].map((letter, index) => ({
    id: `remote-${index}`,
    index,
    fileName: `${letter}.png`,
    checksum: letter.toLowerCase(),
  }));
}
