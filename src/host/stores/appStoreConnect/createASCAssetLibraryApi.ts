/*
 * Turns calls about an app's asset library into JSON:API requests, and the answers into plain
 * records. A picture is first reserved by name and size, then committed once it is uploaded, and
 * its id can then be placed on a parent such as `ASCScreenshotSetParent` describes. The decoders
 * at the end do the joining that the answers need: they choose one group for each placement type,
 * and give each placement the file name of its picture. Nothing is kept between calls.
 */
import { ASCLibraryImage } from "#domain/appStoreConnect/records/ASCLibraryImage.ts";
import {
  ASC_PLACEMENT_TYPES,
  type ASCLibraryPlacement,
  type ASCPlacementType,
} from "#domain/appStoreConnect/records/ASCLibraryPlacement.ts";
import {
  type ASCScreenshotSetParent,
  ASCScreenshotSetParentKind,
} from "#domain/appStoreConnect/ASCScreenshotSetParent.ts";
import {
  ASCResourceReference,
  type Decode,
  decodeList,
  decodeSingle,
} from "#domain/appStoreConnect/records/responses.ts";
import { JsonObject } from "#domain/core/JsonObject.ts";
import { storePathSegment } from "#domain/store/storePathSegment.ts";
import type { PlacementGroups } from "#shared/services/creativeAssets.ts";
import { createBody, type JsonApi, relationship, updateBody } from "./jsonApi.ts";

const IMAGES = "appAssetLibraryImages";
/**
 * The brackets of the query are written as %5B and %5D. `decodeFileName` compares with the same
 * `IMAGES`, so the name asked for and the name looked for can't drift apart.
 */
const IMAGE_FIELDS = `fields%5B${IMAGES}%5D=fileName,state,stateDetails`;

/** The app's asset library: pictures, and where the App Store shows them. */
export function createASCAssetLibraryApi(api: JsonApi) {
  const imagePath = (id: string): string => `/v1/${IMAGES}/${storePathSegment(id)}`;

  return {
    async assetLibraryId(appId: string): Promise<string> {
      const path = `/v1/apps/${storePathSegment(appId)}/assetLibrary`;
      return (await api.get(path, decodeSingle(ASCResourceReference.decode))).id;
    },
    placementGroups: () =>
      api.get(
        "/v1/appAssetLibraryRefData?fields%5BappAssetLibraryRefData%5D=placementTypes",
        decodePlacementGroups,
      ),

    // Sends the name and size but no bytes. The reference name is what `libraryImages` can later
    // find the picture by, when its id is not known.
    reserveLibraryImage: (
      libraryId: string,
      fileName: string,
      fileSize: number,
      referenceName: string,
    ) =>
      api.post(
        `/v1/${IMAGES}`,
        createBody(
          IMAGES,
          { fileName, fileSize, category: "CREATIVE_ASSETS", referenceName },
          { assetLibrary: relationship("appAssetLibraries", libraryId) },
        ),
        decodeSingle(ASCLibraryImage.decode),
      ),
    // The reference name is free text, so it is encoded: an "&" in it would otherwise end the
    // filter. One page of at most 10 pictures is read, and no link to a next page is followed.
    libraryImages: async (libraryId: string, referenceName: string) =>
      await api.get(
        `/v1/appAssetLibraries/${storePathSegment(libraryId)}/images?filter%5BreferenceName%5D=${encodeURIComponent(referenceName)}&${IMAGE_FIELDS}&limit=10`,
        decodeList(ASCLibraryImage.decode),
      ),
    // Tells the store that the bytes are there, so it must come after the upload. The answer is
    // decoded and then dropped; `libraryImage` reads the state afterwards.
    async commitLibraryImage(id: string): Promise<void> {
      await api.patch(
        imagePath(id),
        updateBody(IMAGES, id, { uploaded: true }),
        decodeSingle(ASCLibraryImage.decode),
      );
    },
    libraryImage: async (id: string) =>
      await api.get(`${imagePath(id)}?${IMAGE_FIELDS}`, decodeSingle(ASCLibraryImage.decode)),
    deleteLibraryImage: async (id: string) => await api.remove(imagePath(id)),

    // `include=image` makes the store send the pictures along with the placements. Without it
    // `decodePlacements` would have ids but no file names. It reads one page of at most 50.
    placements: async ({ kind, id }: ASCScreenshotSetParent) =>
      await api.get(
        `/v1/${ASCScreenshotSetParentKind.resourceType(kind)}/${storePathSegment(id)}/placements?filter%5BplacementType%5D=${ASC_PLACEMENT_TYPES.join(",")}&include=image&fields%5B${IMAGES}%5D=fileName&limit=50`,
        decodePlacements,
      ),
    async createPlacement(
      imageId: string,
      placementType: ASCPlacementType,
      placementGroup: string,
      { kind, id }: ASCScreenshotSetParent,
    ): Promise<string> {
      // Both functions are taken off their object and called alone, so they must not depend on
      // `this`. The kind of the parent decides the key of the second relationship as well as its
      // type.
      const { relationshipKey, resourceType } = ASCScreenshotSetParentKind;
      const placement = await api.post(
        "/v1/appAssetLibraryPlacements",
        createBody(
          "appAssetLibraryPlacements",
          { placementType, placementGroup },
          {
            image: relationship(IMAGES, imageId),
            [relationshipKey(kind)]: relationship(resourceType(kind), id),
          },
        ),
        decodeSingle(ASCResourceReference.decode),
      );
      return placement.id;
    },
    deletePlacement: async (id: string) =>
      await api.remove(`/v1/appAssetLibraryPlacements/${storePathSegment(id)}`),
  };
}

interface PlacementTypeGroups {
  readonly type: string;
  readonly groups: readonly string[];
}

/** The first group of each placement type; the store's further records say nothing more. */
const decodePlacementGroups: Decode<PlacementGroups> = (json) => {
  // Only the first record counts, and an answer without records gives an empty list instead of an
  // error.
  const [types = []] = new JsonObject(json, "ASCListResponse").array("data", decodePlacementTypes);
  // Goes by the app's own list of types, so a type that only the store knows drops out. If the
  // store gives a type the groups "a" and "b", the result has "a" for it.
  const groups = ASC_PLACEMENT_TYPES.map(
    (type) => [type, types.find((entry) => entry.type === type)?.groups[0]] as const,
  );
  // A type without a group gets no key at all, so a caller need not tell a missing key from an
  // undefined value.
  return Object.fromEntries(groups.filter(([, group]) => group !== undefined));
};

const decodePlacementTypes: Decode<readonly PlacementTypeGroups[]> = (json) =>
  new JsonObject(
    new JsonObject(json, "AssetLibraryRefData").get("attributes"),
    "Attributes",
  ).optArray("placementTypes", (value) => {
    const entry = new JsonObject(value, "PlacementType");
    // A type without mappings keeps an empty list of groups, and `decodePlacementGroups` then
    // leaves it out.
    const mappings = entry.optArray("specMappings", (mapping) =>
      new JsonObject(mapping, "SpecMapping").string("placementGroupId"),
    );
    return { type: entry.string("placementTypeId"), groups: mappings ?? [] };
  }) ?? [];

/**
 * Joins two parts of one answer: the placements in `data` name their picture by id alone, and the
 * file names are in `included`.
 */
const decodePlacements: Decode<readonly ASCLibraryPlacement[]> = (json) => {
  const response = new JsonObject(json, "ASCListResponse");
  // Without `included` the map is empty, and the placements are still read, just without file
  // names.
  const fileNames = new Map(response.optArray("included", decodeFileName));
  return response.array("data", (value) => {
    const placement = new JsonObject(value, "Placement");
    // Each step may be missing. A placement that names no picture still gets into the list, with
    // `imageId` and `imageFileName` undefined.
    const image = placement
      .optObject("relationships", (entry) => new JsonObject(entry, "Relationships"))
      ?.optObject("image", (entry) => new JsonObject(entry, "Relationship"))
      ?.optObject("data", ASCResourceReference.decode);
    return {
      id: placement.string("id"),
      placementType: placement
        .optObject("attributes", (entry) => new JsonObject(entry, "Attributes"))
        ?.optString("placementType"),
      imageId: image?.id,
      imageFileName: image && fileNames.get(image.id),
    };
  });
};

/**
 * Gives a pair of id and name, ready to be an entry of the map in `decodePlacements`. A record of
 * another type keeps its entry but has no name.
 */
const decodeFileName: Decode<readonly [id: string, fileName: string | undefined]> = (json) => {
  const { id, type } = ASCResourceReference.decode(json);
  const fileName = new JsonObject(json, "IncludedItem")
    .optObject("attributes", (value) => new JsonObject(value, "Attributes"))
    ?.lossyString("fileName");
  return [id, type === IMAGES ? fileName : undefined];
};
